import { PaxType } from '../../../src/models/booking/passengers/pax-type';
import { inItaly } from '../../frame/clock';
import type { FareBasis, Product } from '../fare-catalogue';
import type { Trip } from './timetable';
import { distanceInKm } from './timetable';

/** Amounts are whole numbers everywhere: cents, loyalty points, or coupons of a travel pack. */
export type MeansOfPayment = FareBasis['kind']['currency'];

const KINDS: Readonly<Record<string, number>> = {
  BAS: 1,
  ECO: 0.7,
  DAY: 0.6,
  FAM: 0.55,
  LOW: 0.45,
  JNR: 0.4,
  JNT: 0.36,
  YNG: 0.38,
  CRM: 0.35,
  TLV: 0,
  TPS: 0.25,
  TX3: 0.5,
};
const PRODUCTS: Readonly<Record<Product, number>> = { S: 1, T: 1.2, P: 1.5, C: 2.2, S1: 2.5, S2: 2.3 };
const TRAVELLERS: Readonly<Partial<Record<PaxType, number>>> = {
  [PaxType.Senior]: 0.8,
  [PaxType.Young]: 0.8,
  [PaxType.Child]: 0.5,
};
/** Each trip of a travel pack costs less than a ticket. */
const PACK_FACTOR = 0.8;
const FRIDAY_AND_SUNDAY = [5, 7];

const tens = (amount: number) => Math.round(amount / 10) * 10;

/** What one passenger pays, always the same for the same train. */
export function priceOf({ code, product, kind }: FareBasis, { rides, plan }: Trip, type: PaxType): number {
  if (kind.currency === 'CRN') return 1;
  const km = distanceInKm(rides[0].from, rides[rides.length - 1].to);
  const priceIn = (travelClass: Product) => PRODUCTS[travelClass] * (TRAVELLERS[type] ?? 1);
  // On every train the same: a change to another one costs no points.
  if (kind.currency === 'LYP') return tens((200 + km * 2) * priceIn(product));
  const classFactor = priceIn(product === 'T' && plan.sameInOmbrisk ? 'S' : product);

  const dayFactor = FRIDAY_AND_SUNDAY.includes(inItaly(rides[0].departure).weekday) ? 1.15 : 1;
  return tens((900 + km * 13) * plan.price * dayFactor * KINDS[code.slice(product.length)] * classFactor);
}

/** The whole price of a travel pack, in whole euro or in points. */
export function priceOfPack(
  product: Product,
  from: string,
  to: string,
  trips: number,
): { euro: number; points: number } {
  const km = distanceInKm(from, to);
  const factor = PRODUCTS[product] * PACK_FACTOR * trips;
  return { euro: Math.round(((900 + km * 13) * factor) / 100), points: tens((200 + km * 2) * factor) };
}
