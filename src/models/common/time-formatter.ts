const pad = (value: number) => String(value).padStart(2, '0');

/** Minutes of the day as "HH:MM" and back, in the form that the time slider asks for. */
export const TimeFormatter = {
  from(text: string): number {
    const [hours, minutes] = text.split(':').map((part) => parseInt(part, 10));
    return hours * 60 + minutes;
  },

  to(minutes: number): string {
    const wholeMinutes = Math.ceil(minutes);
    return `${pad(Math.floor(wholeMinutes / 60))}:${pad(wholeMinutes % 60)}`;
  },
};
