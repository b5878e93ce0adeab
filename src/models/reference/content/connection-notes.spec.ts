/*
 * Checks which note a journey gets, by its two station codes and the date of travel. The notes
 * share one list, so each row also shows that the others don't apply.
 */
import { findConnectionNote } from './connection-notes';
import type { ConnectionEntry } from './connection-notes';

const entry = (
  from: string,
  to: string,
  traveldaterange: string | undefined,
  description: string,
): ConnectionEntry => ({
  $: { code: from },
  arrival: { $: { code: to }, traveldaterange, description },
});

describe('findConnectionNote', () => {
  // The first entry lacks both codes and must not break the search. The second has a wildcard at
  // both ends and matches no journey, though its range is "all".
  const notes = [
    { arrival: [{ description: 'by an editor who forgot both codes' }] },
    entry('*', '*', 'all', 'never shown'),
    entry('NAC', 'SRT', '01/06/2026-30/09/2026', 'summer'),
    entry('NAC', 'SRT', '30/09/2026-31/12/2026', 'autumn'),
    entry('*', 'NAC', 'ALL', 'to the trains'),
    entry('VMS', '*', '', 'from Mestre'),
    entry('SAL', 'MTR', '01/06/2026', 'one date only'),
    entry('SAL', 'MTR', undefined, 'always'),
  ];

  // Both ends of a range count as whole days: 30 September belongs to summer and autumn, and the
  // earlier note in the list wins. Without a valid date, notes with a range are passed over. A
  // lone date is no range, so even on that very day the journey from "SAL" gets "always". Codes
  // are matched with their case.
  it.each([
    ['NAC', 'SRT', new Date(2026, 5, 1), 'summer'],
    ['NAC', 'SRT', new Date(2026, 8, 30, 23, 59, 59, 999), 'summer'],
    ['NAC', 'SRT', new Date(2026, 9, 1), 'autumn'],
    ['NAC', 'SRT', new Date(2026, 4, 31, 23, 59), undefined],
    ['NAC', 'SRT', null, undefined],
    ['NAC', 'SRT', new Date(NaN), undefined],
    ['CPR', 'NAC', null, 'to the trains'],
    ['VMS', 'CTZ', null, 'from Mestre'],
    ['SAL', 'MTR', new Date(2026, 5, 1), 'always'],
    ['MTR', 'SAL', null, undefined],
    ['sal', 'mtr', null, undefined],
  ])('tells of %s to %s on %s: %s', (from, to, date, description) => {
    expect(findConnectionNote(notes, from, to, date)?.description).toBe(description);
  });
});
