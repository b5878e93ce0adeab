import type { Product } from '../fare-catalogue';
import { hashOf } from './timetable';

/** The train sets with their coaches and seats. `coach-drawing.ts` draws them. */

/** The operator's code of each travel class in a seat map. */
export const TRAVEL_CLASSES: Readonly<Record<Product, string>> = { S: 'Y', T: 'S', P: 'C', C: 'F', S1: 'U', S2: 'D' };

/** Where the seats of a row stand, left and right of the aisle. */
const TWO_AND_TWO = [16, 67, 173, 224];
const TWO_AND_ONE = [16, 67, 224];
const ONE_AND_ONE = [16, 224];

export enum SeatGroup {
  Standard = 1,
  StandardTable = 2,
  Premium = 3,
  PremiumTable = 4,
  /** Beside the wheelchair's place. The operator has no rule for it, so that it has neither name nor price. */
  Companion = 5,
}

export interface Section {
  readonly travelClass: string;
  /** Which way each row looks: "v" down, "^" up. Between two that face each other stands a table. */
  readonly rows: string;
  readonly columns: readonly number[];
  /** The rows in front with the better seats. */
  readonly premiumRows?: number;
  /** A compartment with a door. */
  readonly isRoom?: boolean;
  /** The last row stands beside the wheelchair's place. */
  readonly hasWheelchairPlace?: boolean;
}

export interface Coach {
  readonly sections: readonly Section[];
  readonly hasBar?: boolean;
  readonly isQuiet?: boolean;
  /** No seat is ever free. */
  readonly isSoldOut?: boolean;
}

const ROOMS: readonly Section[] = [
  { travelClass: 'U', rows: 'v^', columns: [16, 67], isRoom: true },
  { travelClass: 'D', rows: 'v^', columns: [16], isRoom: true },
];
const QUILLOR: Coach = {
  sections: [{ travelClass: 'F', rows: 'v^vvv^^^v^', columns: ONE_AND_ONE, premiumRows: 10 }, ...ROOMS],
};
const FALDENO: Coach = {
  sections: [{ travelClass: 'C', rows: 'v^v^vvvvv^^^^v^v^', columns: TWO_AND_ONE, premiumRows: 4 }],
  isQuiet: true,
};
const BAR: Coach = { sections: [{ travelClass: 'S', rows: 'vvvv^^^^^v^v^', columns: TWO_AND_ONE }], hasBar: true };
const OMBRISK: Coach = {
  sections: [{ travelClass: 'S', rows: 'v^vvvvv^^^^^v^v^^', columns: TWO_AND_ONE, premiumRows: 4 }],
};
const KELVRA: Coach = {
  sections: [{ travelClass: 'Y', rows: 'v^vvvvv^^^^^v^^', columns: TWO_AND_TWO, premiumRows: 4 }],
};
const KELVRA_WITH_WHEELCHAIR: Coach = {
  sections: [{ travelClass: 'Y', rows: 'vvvv^^^^vvv^^^', columns: TWO_AND_TWO, hasWheelchairPlace: true }],
};

const OWN_FLEET = [QUILLOR, FALDENO, BAR, OMBRISK, KELVRA, KELVRA_WITH_WHEELCHAIR, KELVRA];

/** The coaches of a model, in the order of their numbers. Two coupled units share the drawings of one. */
export const COACHES = {
  RZK: [
    QUILLOR,
    FALDENO,
    BAR,
    { ...OMBRISK, isQuiet: true },
    OMBRISK,
    KELVRA,
    { ...KELVRA, isSoldOut: true },
    KELVRA_WITH_WHEELCHAIR,
    { ...KELVRA, isQuiet: true },
    KELVRA,
    KELVRA,
  ],
  RZN: OWN_FLEET,
} satisfies Record<string, readonly Coach[]>;

export interface CoachSeat {
  readonly coach: string;
  readonly seat: string;
  readonly travelClass: string;
  readonly group: SeatGroup;
  readonly isInSoldOutCoach: boolean;
}

export const isAtTable = (rows: string, row: number): boolean =>
  rows[row] === 'v' ? rows[row + 1] === '^' : rows[row - 1] === 'v';

function groupOf({ rows, premiumRows = 0, hasWheelchairPlace }: Section, row: number): SeatGroup {
  if (hasWheelchairPlace && row === rows.length - 1) return SeatGroup.Companion;
  if (row < premiumRows) return isAtTable(rows, row) ? SeatGroup.PremiumTable : SeatGroup.Premium;
  return isAtTable(rows, row) ? SeatGroup.StandardTable : SeatGroup.Standard;
}

/** The seats of a coach are numbered from its front, row by row. */
const listSeats = ({ sections, isSoldOut = false }: Coach, coach: string): CoachSeat[] =>
  sections
    .flatMap((section) =>
      [...section.rows].flatMap((_, row) =>
        section.columns.map(() => ({ travelClass: section.travelClass, group: groupOf(section, row) })),
      ),
    )
    .map((seat, index) => ({ ...seat, coach, seat: String(index + 1), isInSoldOutCoach: isSoldOut }));

export interface TrainSet {
  readonly type: string;
  readonly suffix: string | null;
  readonly coaches: readonly string[];
  readonly seats: readonly CoachSeat[];
}

function couple(type: string, suffix: string | null, coaches: readonly Coach[], units: readonly string[]): TrainSet {
  const named = units.flatMap((unit) => coaches.map((coach, index) => ({ coach, name: `${index + 1}${unit}` })));
  return {
    type,
    suffix,
    coaches: named.map(({ name }) => name),
    seats: named.flatMap(({ coach, name }) => listSeats(coach, name)),
  };
}

export const TRAIN_SETS = {
  RZK: couple('RZK', null, COACHES.RZK, ['']),
  RZN: couple('RZN', null, COACHES.RZN, ['']),
  RZM: couple('RZ', 'M', COACHES.RZN, ['A', 'B']),
} satisfies Record<string, TrainSet>;

/** What choosing a seat costs, in cents, by its group. Being given one costs nothing. */
const GROUP_PRICES: Readonly<Record<SeatGroup, number>> = {
  [SeatGroup.Standard]: 0,
  [SeatGroup.StandardTable]: 300,
  [SeatGroup.Premium]: 500,
  [SeatGroup.PremiumTable]: 800,
  [SeatGroup.Companion]: 0,
};
export const SEAT_GROUPS = Object.keys(GROUP_PRICES).map(Number) as SeatGroup[];

const CLASSES_WITH_CHOICE = ['F', 'U', 'D'];
export const isChoiceFree = (travelClass: string): boolean => CLASSES_WITH_CHOICE.includes(travelClass);
const LEVELS_WITH_CHOICE = /^(Premium|Privilege|Platinum|Black)/;
const PRICE_ON_CHEAP_FARES = 200;

interface Buyer {
  readonly travelClass: string;
  readonly isCheapFare: boolean;
  readonly loyaltyLevel: string;
}

/** The dearest classes choose freely. On the cheapest fares a standard seat costs something, unless the level is high. */
export function priceSeat(group: SeatGroup, { travelClass, isCheapFare, loyaltyLevel }: Buyer) {
  if (isChoiceFree(travelClass)) return { price: 0, isFreeByLevel: false };
  const price = isCheapFare && group === SeatGroup.Standard ? PRICE_ON_CHEAP_FARES : GROUP_PRICES[group];
  const isFreeByLevel = price > 0 && group === SeatGroup.Standard && LEVELS_WITH_CHOICE.test(loyaltyLevel);
  return { price: isFreeByLevel ? 0 : price, isFreeByLevel };
}

/** Seats that are given rather than chosen: the simplest first. */
export const bySimplicity = (a: CoachSeat, b: CoachSeat): number => GROUP_PRICES[a.group] - GROUP_PRICES[b.group];

/** Three seats in ten are sold before anybody asks. */
export const isSoldAnyway = (ride: string, { coach, seat, isInSoldOutCoach }: CoachSeat): boolean =>
  isInSoldOutCoach || hashOf(`${ride}${coach}-${seat}`) % 10 < 3;
