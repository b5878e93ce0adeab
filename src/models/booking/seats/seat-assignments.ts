import type { SeatAssignment, SeatAssignments } from './seat-records';

/** The seats chosen while a booking is being paid. */

export function setAssignment(state: SeatAssignments, segmentKey: string, assignment: SeatAssignment): SeatAssignments {
  const list = state[segmentKey] ?? [];
  const isKnown = list.some(({ paxIdx }) => paxIdx === assignment.paxIdx);
  return {
    ...state,
    [segmentKey]: isKnown
      ? list.map((other) => (other.paxIdx === assignment.paxIdx ? assignment : other))
      : [...list, assignment],
  };
}

/** Leaves only the seats that are to be kept, on the given trains or on all. */
export function keepAssignments(
  state: SeatAssignments,
  segmentKeys: readonly string[] | 'all',
  isKept: (assignment: SeatAssignment, segmentKey: string) => boolean,
): SeatAssignments {
  const isMeant = (key: string) => segmentKeys === 'all' || segmentKeys.includes(key);
  return Object.fromEntries(
    Object.entries(state).map(([key, list]) => [
      key,
      isMeant(key) ? list.filter((assignment) => isKept(assignment, key)) : list,
    ]),
  );
}

/** On the given train or on all. */
export const listAssignments = (state: SeatAssignments, segmentKeys?: readonly string[]): readonly SeatAssignment[] =>
  (segmentKeys ?? Object.keys(state)).flatMap((key) => state[key] ?? []);
