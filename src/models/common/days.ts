/** Days as a traveller picks them: midnights of the device, told apart by calendar day. */

export const startOfDay = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate());

export const addDays = (day: Date, count: number): Date =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + count);

/** Today, or the next of the only days that count. */
export function findFirstDay(only: readonly Date[] = []): Date {
  const now = new Date();
  return only.find((day) => day >= startOfDay(now)) ?? now;
}

/** Ends on the month's last day where the month is too short. */
export function addMonths(day: Date, count: number): Date {
  const first = new Date(day.getFullYear(), day.getMonth() + count);
  const last = new Date(first.getFullYear(), first.getMonth() + 1, 0);
  return addDays(first, Math.min(day.getDate(), last.getDate()) - 1);
}

export const countMonths = (from: Date, until: Date): number =>
  (until.getFullYear() - from.getFullYear()) * 12 + until.getMonth() - from.getMonth();

/** How many days after Monday, the first day of the week. */
export const weekdayOf = (day: Date): number => (day.getDay() + 6) % 7;

/** The month's weeks from Monday to Sunday, with gaps where they belong to the months around. */
export function weeksOf(month: Date): (Date | null)[][] {
  const first = new Date(month.getFullYear(), month.getMonth());
  const weeks: (Date | null)[][] = [];
  for (let monday = addDays(first, -weekdayOf(first)); countMonths(monday, first) >= 0; monday = addDays(monday, 7)) {
    const week = Array.from({ length: 7 }, (_, index) => addDays(monday, index));
    weeks.push(week.map((day) => (day.getMonth() === first.getMonth() ? day : null)));
  }
  return weeks;
}
