import type { Fare } from '~/models/api/booking-records';
import type { PaxType } from '~/models/booking/passengers/pax-type';
import { ProductCatalogue } from './product-catalogue';
import type { ProductClass } from './product-catalogue';
import { CommonHelper } from '~/models/common/common-helper';
import { isBrenvik } from './brenvik';
import { FareBasisFlag } from './fare-basis-flag';
import { ApplyFareBasisRestrictions, ApplyFareBasisRules } from './fare-filters';
import type { FareBasisFlagRule, FareBasisRestriction, FareGridLookup } from './fare-filters';
import { findPaxFare } from './pax-fare';

/** Finds the fare at which a train is shown and booked. */

export interface ElectionRules {
  /** The travel classes to choose from; none for every class. */
  readonly productClasses: readonly ProductClass[];
  readonly fareBasisRestrictions?: FareBasisRestriction;
  readonly fareBasisFlagRules?: readonly FareBasisFlagRule[];
  /** Of a ticket that is changed: its own fare comes first, whatever it costs. */
  readonly ticketFareBasis?: string;
}

const SHOWN_AS_PRICE: readonly FareBasisFlagRule[] = [{ flag: FareBasisFlag.HideBestFare, equalTo: false, value: 'Y' }];

const sequences = new Map(ProductCatalogue.map(({ key, sequence }) => [key, sequence]));
const sequenceOf = ({ ProductClass }: Fare) => sequences.get(ProductClass) ?? 0;

/** The fares that the traveller may choose from: known to the grid, priced for the type of passenger, let pass by all rules. */
export function filterFares(
  fares: readonly Fare[],
  paxType: PaxType,
  { productClasses, fareBasisRestrictions, fareBasisFlagRules = [] }: ElectionRules,
  fareGrid: FareGridLookup,
): readonly Fare[] {
  const onSale = fares.filter(
    (fare) =>
      (productClasses.length === 0 || productClasses.includes(fare.ProductClass)) &&
      fareGrid.getFareInfoByFareBasisCode(fare.FareBasisCode) &&
      findPaxFare(fare, paxType),
  );
  const allowed = ApplyFareBasisRestrictions(reduceBrenvik(onSale, fareGrid), fareBasisRestrictions);
  return ApplyFareBasisRules(allowed, fareBasisFlagRules, fareGrid);
}

export function electFare(
  faresFiltered: readonly Fare[],
  { ticketFareBasis }: ElectionRules,
  fareGrid: FareGridLookup,
): Fare | null {
  const ticketFare = faresFiltered.find(({ FareBasisCode }) => FareBasisCode === ticketFareBasis);
  return ticketFare ?? bestpriceFareReducer(ApplyFareBasisRules(faresFiltered, SHOWN_AS_PRICE, fareGrid), fareGrid);
}

/** The cheapest fare for the whole party. Of equally cheap ones the highest class wins, or the lowest; of one class, a joint fare. */
export function bestpriceFareReducer(
  fares: readonly Fare[],
  fareGrid: FareGridLookup,
  prefersHighestClass = true,
): Fare | null {
  const isJoint = ({ FareBasisCode }: Fare) =>
    fareGrid.getFareInfoByFareBasisCode(FareBasisCode)?.fareBasis[FareBasisFlag.Congiunti] === 'Y';
  const isBetter = (fare: Fare, kept: Fare) => {
    const classesUp = sequenceOf(fare) - sequenceOf(kept);
    if (classesUp !== 0) return classesUp > 0 === prefersHighestClass;
    return isJoint(fare) && !isJoint(kept);
  };
  const lowestPrice = Math.min(...fares.map(({ DiscountedFarePrice }) => DiscountedFarePrice));
  return fares
    .filter(({ DiscountedFarePrice }) => DiscountedFarePrice === lowestPrice)
    .reduce<Fare | null>((kept, fare) => (!kept || isBetter(fare, kept) ? fare : kept), null);
}

function reduceBrenvik(fares: readonly Fare[], fareGrid: FareGridLookup): readonly Fare[] {
  const [compartments, others] = CommonHelper.SplitArrays(fares, ({ ProductClass }) => isBrenvik(ProductClass));
  const best = bestpriceFareReducer(compartments, fareGrid, false);
  return best ? [...others, best] : others;
}
