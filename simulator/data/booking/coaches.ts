import type { Product } from '../fare-catalogue';
import { hashOf } from './timetable';

/** The operator's code of each travel class in a seat map. */
export const TRAVEL_CLASSES: Readonly<Record<Product, string>> = { S: 'Y', T: 'S', P: 'C', C: 'F', S1: 'U', S2: 'D' };

export const EQUIPMENT = { type: 'RZN', suffix: null };

interface Coach {
  readonly coach: string;
  readonly travelClass: string;
  readonly rows: number;
}

/** The last two are compartments in the coaches of the higher classes. */
const COACHES: readonly Coach[] = [
  { coach: '1', travelClass: 'F', rows: 5 },
  { coach: '2', travelClass: 'C', rows: 12 },
  { coach: '3', travelClass: 'S', rows: 14 },
  { coach: '4', travelClass: 'Y', rows: 16 },
  { coach: '5', travelClass: 'Y', rows: 16 },
  { coach: '6', travelClass: 'Y', rows: 16 },
  { coach: '7', travelClass: 'Y', rows: 12 },
  { coach: '1', travelClass: 'U', rows: 3 },
  { coach: '2', travelClass: 'D', rows: 3 },
];

/** What a seat costs more than being given one, in cents, by its group: at a table, in front, in front at a table. */
export const SEAT_GROUP_PRICES: Readonly<Record<number, number>> = { 1: 0, 2: 300, 3: 500, 4: 800 };

export interface CoachSeat {
  readonly coach: string;
  readonly seat: string;
  readonly travelClass: string;
  readonly group: number;
}

function groupOf(row: number): number {
  const isTable = row % 4 === 0;
  if (row < 3) return isTable ? 4 : 3;
  return isTable ? 2 : 1;
}

/** Rows are counted on where a coach has a second class. */
export const SEATS: readonly CoachSeat[] = COACHES.flatMap(({ coach, travelClass, rows }, index) => {
  const firstRow = COACHES.slice(0, index)
    .filter((other) => other.coach === coach)
    .reduce((row, other) => row + other.rows, 1);
  return Array.from({ length: rows }, (_, position) => firstRow + position).flatMap((row) =>
    ['A', 'B', 'C', 'D'].map((letter) => ({ coach, seat: `${row}${letter}`, travelClass, group: groupOf(row) })),
  );
});

/** Three seats in ten are sold before anybody asks. */
export const isSoldAnyway = (ride: string, { coach, seat }: CoachSeat): boolean =>
  hashOf(`${ride}${coach}${seat}`) % 10 < 3;
