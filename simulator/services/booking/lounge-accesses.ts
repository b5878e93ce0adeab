import type { LoyaltyBenefitData } from '../../../src/models/api/booking-records';
import { LoyaltyBenefitStatus } from '../../../src/models/loyalty/loyalty-benefit-status';
import { AncillaryKind } from '../../../src/models/ticket/ancillary-offers';
import type { Context } from '../../frame/operations';
import type { BookingFile, Charge } from './booking-file';
import { findBenefit, isFreeLounge } from './loyalty-benefits';

/** How far the customer's free accesses to lounges go while a journey is booked. */

const { None, UnlimitedIncluded, UnlimitedIncludedWithCompanion, AnyTechnical, LimitedCovers, LimitedNotCovers } =
  LoyaltyBenefitStatus;

export interface LoungeTerms {
  readonly status: LoyaltyBenefitStatus;
  readonly benefit: LoyaltyBenefitData | null;
}

export const NO_BENEFIT: LoungeTerms = { status: None, benefit: null };

export function findLoungeTerms(passengers: number, context: Context): LoungeTerms {
  const benefit = findBenefit(AncillaryKind.Lounge, context);
  if (!benefit) return NO_BENEFIT;
  const { AdditionalPax, RemainingAvailability } = benefit;
  const included = AdditionalPax > 0 ? UnlimitedIncludedWithCompanion : UnlimitedIncluded;
  const limited = RemainingAvailability >= passengers ? LimitedCovers : LimitedNotCovers;
  const unlimited = passengers <= 1 + AdditionalPax ? included : AnyTechnical;
  return { status: RemainingAvailability < 0 ? unlimited : limited, benefit };
}

export const isIncluded = ({ status }: LoungeTerms): boolean =>
  status === UnlimitedIncluded || status === UnlimitedIncludedWithCompanion;

/** Whether the customer's accesses are enough for everybody in one more lounge. */
export function coversLounge(
  terms: LoungeTerms,
  added: readonly Charge[],
  passengers: BookingFile['passengers'],
): boolean {
  const left = (terms.benefit?.RemainingAvailability ?? 0) - added.filter(isFreeLounge).length;
  return isIncluded(terms) || (terms.status === LimitedCovers && left >= passengers.length);
}
