import type { LoyaltyBenefitData } from '../../../src/models/api/booking-records';
import { FeeCode } from '../../../src/models/booking/charges/fee-code';
import { AncillaryKind } from '../../../src/models/ticket/ancillary-offers';
import { loungeCodesOf } from '../../data/booking/ancillaries';
import { LOUNGE_BENEFITS, UPGRADE_BENEFITS } from '../../data/booking/loyalty-benefits';
import type { Context } from '../../frame/operations';
import { Slot } from '../../frame/state';
import type { BookingFile, Charge } from './booking-file';

/** The lounges and upgrades that customers of the loyalty programme have for free. */

const RULES = { [AncillaryKind.Lounge]: LOUNGE_BENEFITS, [AncillaryKind.Upgrade]: UPGRADE_BENEFITS };
const KINDS = [AncillaryKind.Lounge, AncillaryKind.Upgrade];

const usedBenefits = new Slot(() => new Map<string, number>());
const keyOf = (kind: AncillaryKind, customer: string) => `${customer} ${kind}`;

/** What is left of the customer's; -1 for any number. */
export function findBenefit(kind: AncillaryKind, { operator, session }: Context): LoyaltyBenefitData | null {
  const { agent } = session.account;
  const rule = RULES[kind][agent?.LoyaltyLevel ?? ''];
  if (!agent || !rule) return null;
  const { product, uses, companions } = rule;
  const UsedBenefits = operator.state.of(usedBenefits).get(keyOf(kind, agent.CustomerId)) ?? 0;
  return {
    ProductName: product,
    Type: kind,
    ClassOfService: '',
    AdditionalPax: companions,
    MultiPax: uses !== undefined,
    RemainingAvailability: uses === undefined ? -1 : uses - UsedBenefits,
    MaxAvailability: uses ?? -1,
    UsedBenefits,
  };
}

export const findBenefits = (context: Context): LoyaltyBenefitData[] =>
  KINDS.map((kind) => findBenefit(kind, context)).filter((benefit) => benefit !== null);

export const isFreeLounge = ({ code, ride }: Charge): boolean => {
  const codes = loungeCodesOf(ride.from);
  return code === codes?.free && code !== codes.paid;
};

const IS_FREE = {
  [AncillaryKind.Lounge]: isFreeLounge,
  [AncillaryKind.Upgrade]: ({ code }: Charge) => code === FeeCode.UPGRADE_BENEFIT,
};

/** How many the session has added to the ticket. One that has only moved to another train is not new. */
export function countNewBenefits(kind: AncillaryKind, file: BookingFile, ticket: BookingFile | null): number {
  const [now, before] = [file, ticket].map((one) => one?.charges.filter(IS_FREE[kind]).length ?? 0);
  return Math.max(0, now - before);
}

export function spendBenefits(file: BookingFile, ticket: BookingFile | null, { operator, session }: Context): void {
  const { agent } = session.account;
  const used = operator.state.of(usedBenefits);
  for (const kind of agent ? KINDS : []) {
    const key = keyOf(kind, agent?.CustomerId ?? '');
    used.set(key, (used.get(key) ?? 0) + countNewBenefits(kind, file, ticket));
  }
}
