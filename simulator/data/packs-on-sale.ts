import type { FareBasis } from './fare-catalogue';

/** A travel pack on sale between any two cities of the shop. */
export interface PackOnSale {
  readonly id: string;
  readonly name: string;
  /** One item for each; the app hides those that the fare grid lacks. */
  readonly fares: readonly FareBasis['code'][];
  readonly coupons: number;
  readonly daysOfValidity: number;
  readonly isOneWay?: boolean;
  /** Days of the week without it, from Monday, which is 1. */
  readonly notOn?: readonly number[];
  /** Days from the purchase on which it does not count, each range with its last day. */
  readonly blackDays?: readonly (readonly [first: number, last: number])[];
  /** Off the price in euro. */
  readonly percentOff?: number;
  /** Sold to businesses alone; the others are sold to travellers. */
  readonly isForBusiness?: boolean;
}

const WEEKEND = [6, 7];

export const PACKS_ON_SALE: readonly PackOnSale[] = [
  { id: 'LIGHT5', name: 'Carnet 5 viaggi', fares: ['SCRN'], coupons: 5, daysOfValidity: 60, isOneWay: true },
  {
    id: 'SMART10',
    name: 'Carnet 10 viaggi',
    fares: ['SCRN', 'XCRN'],
    coupons: 10,
    daysOfValidity: 180,
    percentOff: 10,
  },
  {
    id: 'WORK20',
    name: 'Carnet 20 viaggi',
    fares: ['PCRN'],
    coupons: 20,
    daysOfValidity: 180,
    notOn: WEEKEND,
    blackDays: [[20, 22]],
  },
  {
    id: 'FIRM30',
    name: 'Carnet business 30 viaggi',
    fares: ['SCRN', 'PCRN'],
    coupons: 30,
    daysOfValidity: 365,
    notOn: WEEKEND,
    isForBusiness: true,
  },
];

/** Nobody sells packs from here or to here. */
export const CITY_WITHOUT_PACKS = 'Brescia';
