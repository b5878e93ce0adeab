import type { Product } from '../fare-catalogue';

/** What sets one train of the day apart from the others. */
export interface TrainPlan {
  /** Times the usual price. */
  readonly price: number;
  /** Stations on the way at which it calls, at most. */
  readonly stops: number;
  /** Fares on sale beside Base and Economy, by their endings in the fare catalogue. */
  readonly fares: readonly string[];
  /** Left at the cheapest fare; without it there are plenty. */
  readonly seatsLeft?: number;
  /** Ombrisk costs no more than Kelvra. */
  readonly sameInOmbrisk?: boolean;
  /** Has the compartments of their own, Brenvik. */
  readonly compartments?: boolean;
  readonly full?: boolean;
  /** Does not run on a part of its way. */
  readonly suspended?: boolean;
  /** No seat is free from end to end: who accepts that changes seats on the way. */
  readonly seatChange?: boolean;
  /** Lounges and upgrades are offered, and sold out when they are booked. */
  readonly extrasRunOut?: boolean;
  /** Has no place for a dog. */
  readonly noDogs?: boolean;
  /** Two trains, with a change about half-way. */
  readonly hasChange?: boolean;
  /** Without it the usual one of eleven coaches. */
  readonly trainSet?: 'RZN' | 'RZM';
}

/**
 * The trains of any day between any two stations, from the first in the morning on. A day with more trains
 * begins anew with the first. Whoever needs a special train to look at finds it on every route.
 */
export const DAY_PLAN: readonly TrainPlan[] = [
  { price: 1, stops: 0, fares: ['LOW'] },
  { price: 1.25, stops: 1, fares: ['LOW'], sameInOmbrisk: true },
  { price: 1.9, stops: 0, fares: [], noDogs: true },
  { price: 1.6, stops: 2, fares: ['LOW'], seatsLeft: 1 },
  { price: 1.35, stops: 3, fares: ['LOW', 'YNG'], trainSet: 'RZM' },
  { price: 1.45, stops: 1, fares: [], full: true },
  { price: 1.3, stops: 4, fares: ['LOW', 'JNR'] },
  { price: 1, stops: 3, fares: ['LOW'], trainSet: 'RZN' },
  { price: 1.2, stops: 5, fares: ['LOW', 'YNG'], extrasRunOut: true },
  { price: 1.5, stops: 4, fares: [], full: true, suspended: true },
  { price: 1.25, stops: 2, fares: ['LOW', 'JNT'] },
  { price: 1.55, stops: 1, fares: ['LOW'], compartments: true },
  { price: 1.75, stops: 0, fares: ['LOW'], seatsLeft: 3 },
  { price: 1.4, stops: 9, fares: ['LOW'], seatChange: true },
  { price: 1.7, stops: 1, fares: ['LOW'], hasChange: true },
  { price: 1.15, stops: 9, fares: ['LOW', 'YNG'] },
];

/** Every fare at once, for those who measure how a long answer is dealt with. */
export const EVERY_FARE: TrainPlan = {
  price: 1.3,
  stops: 9,
  fares: ['LOW', 'YNG', 'JNR', 'JNT', 'DAY'],
  compartments: true,
};

/** How many find a seat in each kind of compartment. */
export const COMPARTMENTS: Readonly<Partial<Record<Product, number>>> = { S1: 4, S2: 2 };

/** Nobody goes there or comes from there on Sundays. */
export const RESTING = { station: 'TSC', weekday: 7 };
