import { PaxType } from '../../../src/models/booking/passengers/pax-type';
import type { FareBasis } from '../fare-catalogue';
import { FARE_BASES } from '../fare-catalogue';
import { COMPARTMENTS } from './day-plan';
import type { MeansOfPayment } from './prices';
import { priceOf } from './prices';
import type { Reduction } from './promotions';
import type { Trip } from './timetable';

/** Who wants to travel, and how. */
export interface SaleTerms {
  readonly currency: MeansOfPayment;
  /** One entry for each passenger with a seat. */
  readonly passengers: readonly PaxType[];
  readonly isDayReturn: boolean;
  /** The number of a staff offer: then only its fares are on sale. */
  readonly staffOffer: number | null;
  readonly hasSpecialFare: boolean;
  readonly reduction: Reduction | null;
}

export interface PaxPrice {
  readonly type: PaxType;
  readonly full: number;
  readonly price: number;
}

export interface OfferedFare {
  readonly key: string;
  readonly basis: FareBasis;
  /** One for each type of passenger. */
  readonly prices: readonly PaxPrice[];
  readonly reduction: Reduction | null;
  /** 0 while there are plenty. */
  readonly seatsLeft: number;
}

/** The fares of the staff offers 0, 1 and 2. */
export const STAFF_KINDS: readonly string[] = ['TLV', 'TPS', 'TX3'];

/** Fares that can't be combined with others in one round trip. */
export const RESTRICTED_KINDS: readonly string[] = ['DAY', 'FAM'];

export const kindOf = ({ code, product }: Pick<FareBasis, 'code' | 'product'>): string => code.slice(product.length);

function isFamily(passengers: readonly PaxType[]): boolean {
  const children = passengers.filter((type) => type === PaxType.Child).length;
  return children > 0 && passengers.length > children && passengers.length <= 5;
}

function isOnSale(basis: FareBasis, { plan }: Trip, terms: SaleTerms): boolean {
  const kind = kindOf(basis);
  if (plan.full || basis.kind.currency !== terms.currency) return false;
  const seats = COMPARTMENTS[basis.product];
  if (seats && !(plan.compartments && terms.passengers.length <= seats)) return false;
  if (terms.staffOffer !== null) return kind === STAFF_KINDS[terms.staffOffer];
  switch (kind) {
    case 'BAS':
    case 'ECO':
    case 'LYP':
    case 'CRN':
      return true;
    case 'FAM':
      return isFamily(terms.passengers);
    case 'CRM':
      return terms.hasSpecialFare;
    case 'DAY':
      return terms.isDayReturn || plan.fares.includes(kind);
    default:
      return plan.fares.includes(kind);
  }
}

const isCheapest = (basis: FareBasis) => basis.code === 'SLOW';

export function findFares(trip: Trip, terms: SaleTerms): OfferedFare[] {
  const types = [...new Set(terms.passengers)];
  const { reduction } = terms;
  return FARE_BASES.filter((basis) => isOnSale(basis, trip, terms))
    .map((basis) => ({
      key: [trip.rides[0].key, basis.code, ...(reduction ? [reduction.code] : [])].join('/'),
      basis,
      prices: types.map((type) => {
        const full = priceOf(basis, trip, type);
        return { type, full, price: full - Math.round((full * (reduction?.percent ?? 0)) / 100) };
      }),
      reduction,
      seatsLeft: isCheapest(basis) ? (trip.plan.seatsLeft ?? 0) : 0,
    }))
    .filter(({ seatsLeft }) => seatsLeft === 0 || seatsLeft >= terms.passengers.length);
}

/** The fare basis code and the promotion that a fare's sell key names. */
export function readFareKey(key: string): { basis: FareBasis | undefined; promotion: string | undefined } {
  const [, code, promotion] = key.split('/');
  return { basis: FARE_BASES.find((candidate) => candidate.code === code), promotion };
}
