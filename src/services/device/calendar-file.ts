import type { LocalDateTime } from '~/models/common/date-helper';
import { DateHelper } from '~/models/common/date-helper';

export interface CalendarEvent {
  readonly title: string;
  readonly location: string;
  readonly notes: string;
  readonly start: LocalDateTime;
  readonly end: LocalDateTime;
}

const MOST_BYTES = 75;
const encoder = new TextEncoder();

/** The standard file that every calendar opens. Its times have no zone: a train at 08:10 stays at 08:10 wherever the reader is. */
export function writeCalendarFile(events: readonly CalendarEvent[]): string {
  const now = new Date().toISOString().replace(/[-:]|\.\d+/g, '');
  const lines = events.flatMap(({ title, location, notes, start, end }) => [
    'BEGIN:VEVENT',
    // Saved again, it takes the place of the first.
    `UID:${writeTime(start)}-${title.replace(/\W+/g, '')}@tirvorail`,
    `DTSTAMP:${now}`,
    `DTSTART:${writeTime(start)}`,
    `DTEND:${writeTime(end)}`,
    `SUMMARY:${escape(title)}`,
    `LOCATION:${escape(location)}`,
    `DESCRIPTION:${escape(notes)}`,
    'END:VEVENT',
  ]);
  const file = ['BEGIN:VCALENDAR', 'VERSION:2.0', 'PRODID:-//TirvoRail//App//IT', ...lines, 'END:VCALENDAR'];
  return file.map((line) => `${fold(line)}\r\n`).join('');
}

const writeTime = (time: LocalDateTime): string =>
  `${DateHelper.DateToFormat(time, 'YYYYMMDD')}T${DateHelper.DateToFormat(time, 'HHmmss')}`;

const escape = (text: string): string => text.replace(/[\\;,]/g, '\\$&').replace(/\r?\n/g, '\\n');

/** Long lines go on after a blank; no letter may be torn apart. */
function fold(line: string): string {
  let length = 0;
  return Array.from(line, (letter) => {
    const size = encoder.encode(letter).length;
    length += size;
    if (length <= MOST_BYTES) return letter;
    length = size + 1;
    return `\r\n ${letter}`;
  }).join('');
}
