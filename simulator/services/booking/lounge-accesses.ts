import type { LoyaltyBenefitData } from '../../../src/models/api/booking-records';
import { LoyaltyBenefitStatus } from '../../../src/models/loyalty/loyalty-benefit-status';
import { AncillaryKind } from '../../../src/models/ticket/ancillary-offers';
import { loungeCodesOf } from '../../data/booking/ancillaries';
import { LOUNGE_BENEFITS } from '../../data/booking/lounge-benefits';
import type { Context } from '../../frame/operations';
import { Slot } from '../../frame/state';
import type { BookingFile, Charge } from './booking-file';

/** The accesses to lounges that customers of the loyalty programme have for free. */

const { None, UnlimitedIncluded, UnlimitedIncludedWithCompanion, AnyTechnical, LimitedCovers, LimitedNotCovers } =
  LoyaltyBenefitStatus;

/** How many each customer has used, by the customer's number. */
const usedAccesses = new Slot(() => new Map<string, number>());

export const isFreeLounge = ({ code, ride }: Charge): boolean => {
  const codes = loungeCodesOf(ride.from);
  return code === codes?.free && code !== codes.paid;
};

export interface LoungeTerms {
  readonly status: LoyaltyBenefitStatus;
  readonly benefit: LoyaltyBenefitData | null;
}

export const NO_BENEFIT: LoungeTerms = { status: None, benefit: null };

export function findLoungeTerms(passengers: number, { operator, session }: Context): LoungeTerms {
  const { agent } = session.account;
  const rule = LOUNGE_BENEFITS[agent?.LoyaltyLevel ?? ''];
  if (!agent || !rule) return NO_BENEFIT;
  const { product, accesses, companions } = rule;
  const UsedBenefits = operator.state.of(usedAccesses).get(agent.CustomerId) ?? 0;
  const RemainingAvailability = accesses === undefined ? -1 : accesses - UsedBenefits;
  const included = companions > 0 ? UnlimitedIncludedWithCompanion : UnlimitedIncluded;
  const limited = RemainingAvailability >= passengers ? LimitedCovers : LimitedNotCovers;
  const unlimited = passengers <= 1 + companions ? included : AnyTechnical;
  return {
    status: accesses === undefined ? unlimited : limited,
    benefit: {
      ProductName: product,
      Type: AncillaryKind.Lounge,
      ClassOfService: '',
      AdditionalPax: companions,
      MultiPax: accesses !== undefined,
      RemainingAvailability,
      MaxAvailability: accesses ?? -1,
      UsedBenefits,
    },
  };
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

/** The accesses that the session has added to the ticket. */
export const countNewAccesses = (file: BookingFile, ticket: BookingFile | null): number =>
  file.charges.filter((charge) => isFreeLounge(charge) && !ticket?.charges.includes(charge)).length;

export function spendAccesses(count: number, { operator, session }: Context): void {
  const { agent } = session.account;
  const used = operator.state.of(usedAccesses);
  if (agent) used.set(agent.CustomerId, (used.get(agent.CustomerId) ?? 0) + count);
}
