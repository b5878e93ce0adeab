import type { FareBasis } from './fare-catalogue';

/** A travel pack that somebody has bought: coupons for trips between two cities. */
export interface ReadyCarnet {
  readonly id: string;
  /** The code of the customer who holds it; empty for a guest. */
  readonly holder: string;
  /** The business that holds it. */
  readonly partner?: { readonly id: string; readonly name: string; readonly vatNumber: string };
  readonly cities: readonly [from: string, to: string];
  readonly fare: FareBasis['code'];
  readonly coupons: number;
  readonly price: number;
  /** Days from today. */
  readonly days: readonly [first: number, last: number];
  /** Days of the week without it, from Monday, which is 1. */
  readonly notOn?: readonly number[];
  /** Ranges of days, counted as above, on which it does not count. */
  readonly blackDays?: readonly (readonly [first: number, last: number])[];
  readonly isOneWay?: boolean;
}

const LUCA = '2300000104';
const ELENA = '2300000103';
const CHIARA = '2300000107';
const FIRM = { id: '700045', name: 'Officine Villa', vatNumber: '01234560017' };

export const READY_CARNETS: readonly ReadyCarnet[] = [
  {
    id: 'CRN2200001',
    holder: LUCA,
    cities: ['Roma', 'Milano'],
    fare: 'SCRN',
    coupons: 10,
    price: 490,
    days: [-30, 150],
  },
  {
    id: 'CRN2200002',
    holder: LUCA,
    cities: ['Milano', 'Torino'],
    fare: 'TCRN',
    coupons: 5,
    price: 145,
    days: [-200, -20],
    isOneWay: true,
  },
  {
    id: 'CRN2200003',
    holder: CHIARA,
    partner: FIRM,
    cities: ['Milano', 'Roma'],
    fare: 'SCRN',
    coupons: 20,
    price: 900,
    days: [-10, 170],
    notOn: [6, 7],
  },
  {
    id: 'CRN2200004',
    holder: ELENA,
    cities: ['Roma', 'Milano'],
    fare: 'SCRN',
    coupons: 10,
    price: 490,
    days: [0, 13],
    notOn: [7],
    blackDays: [[3, 4]],
  },
];
