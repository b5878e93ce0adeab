import type { OneOrMore } from '~/models/api/stations-messages';
import { DateHelper } from '~/models/common/date-helper';
import type { LocalDateTime } from '~/models/common/date-helper';
import { asList } from '~/models/reference/content-nodes';

/** How a journey goes on where it leaves the train. */
export interface ConnectionNote {
  /** "all", or the first and last day as "DD/MM/YYYY-DD/MM/YYYY". */
  traveldaterange?: string;
  description?: string;
  subdescription?: string;
}

/** Codes of stations, or "*" for any. Editors forget some. */
export interface ConnectionEntry {
  $?: { code: string };
  arrival?: OneOrMore<ConnectionNote & { $?: { code: string } }>;
}

export interface ConnectionsDocument {
  root?: { TirvoAllianceInfos?: { departure?: OneOrMore<ConnectionEntry> } };
}

const ANY = '*';

/** The first note for the trip on the day, in the order of the document. */
export function findConnectionNote(
  entries: readonly ConnectionEntry[],
  departure: string,
  arrival: string,
  date: LocalDateTime | null,
): ConnectionNote | undefined {
  return entries
    .flatMap((entry) => asList(entry.arrival).map((note) => ({ from: entry.$?.code, to: note.$?.code, note })))
    .filter(
      ({ from, to }) => (to === arrival && (from === departure || from === ANY)) || (from === departure && to === ANY),
    )
    .find(({ note }) => isValidOn(note.traveldaterange, date))?.note;
}

function isValidOn(range = '', date: LocalDateTime | null): boolean {
  if (range === '' || range.toLowerCase() === 'all') return true;
  const [first, last] = range
    .split('-')
    .map((day) => DateHelper.FormatToDate(day.trim(), 'DD/MM/YYYY'))
    .filter((day) => day !== null);
  if (!first || !last || !date) return false;
  return date >= first && date.getTime() <= new Date(last).setHours(23, 59, 59, 999);
}
