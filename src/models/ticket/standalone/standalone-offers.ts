import { UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { CommonHelper } from '~/models/common/common-helper';
import { Currency } from '~/models/common/currency';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyBenefitParser } from '~/models/loyalty/loyalty-benefit-parser';
import { AncillaryKind, LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import type { StandaloneCurrency } from './standalone-response';
import { BENEFIT_FAKE_CURRENCY } from './standalone-response';

export type StandaloneAction = TicketOperation.EditLounge | TicketOperation.EditUpgrade;

/** What is to be added to a finished ticket, and what the customer has to pay it with. */
export interface AncillarySolution {
  readonly action: StandaloneAction;
  readonly ticket: Ticket;
  /** Loyalty points; -1 when nobody is logged in. */
  readonly availableLYP: number;
  /** Uses left of the benefits that cover it; `Infinity` for any number. */
  readonly availableBenefit: number;
}

export interface StandaloneCurrencyOption {
  readonly currency: StandaloneCurrency;
  /** The lowest price of all journeys. */
  readonly amount: number;
}

interface StandaloneOffer {
  readonly cost: number;
  /** The name of the class that an upgrade leads to. */
  readonly class?: string;
}

export const LOUNGE_COST_TYPES: Readonly<Record<StandaloneCurrency, LoungeCostType>> = {
  [Currency.Euro]: LoungeCostType.Automatic,
  [Currency.LoyaltyPoint]: LoungeCostType.AutomaticLoyalty,
  [BENEFIT_FAKE_CURRENCY]: LoungeCostType.AutomaticFree,
};

export const UPGRADE_COST_TYPES: Readonly<Record<StandaloneCurrency, UpgradeCostType>> = {
  [Currency.Euro]: UpgradeCostType.Automatic,
  [Currency.LoyaltyPoint]: UpgradeCostType.AutomaticLoyalty,
  [BENEFIT_FAKE_CURRENCY]: UpgradeCostType.AutomaticFree,
};

export const getServiceTargetByAction = (action: StandaloneAction) =>
  action === TicketOperation.EditLounge ? AncillaryServiceTarget.Lounge : AncillaryServiceTarget.ProductUpgrade;

export function parseSolution(action: StandaloneAction, ticket: Ticket, customer: Agent | null): AncillarySolution {
  const kind = action === TicketOperation.EditLounge ? AncillaryKind.Lounge : AncillaryKind.Upgrade;
  const { remainingAvailability } = LoyaltyBenefitParser.GetBenefitByType(ticket.loyaltyBenefitsInAllJourneys, kind);
  return {
    action,
    ticket,
    availableLYP: customer ? customer.LoyaltyInfo?.AvailableLoyaltyPoints || 0 : -1,
    availableBenefit: remainingAvailability === -1 ? Infinity : remainingAvailability,
  };
}

/** What the journey costs in the currency; nothing when it is not sold for it. A benefit costs no money. */
export function findOffer(
  { action }: AncillarySolution,
  { loungeEligibleData, upgradeEligibleData }: TicketJourney,
  currency: StandaloneCurrency,
): StandaloneOffer | undefined {
  if (action === TicketOperation.EditLounge) {
    const lounge = loungeEligibleData?.find(({ costType }) => costType === LOUNGE_COST_TYPES[currency]);
    return lounge && { cost: readCost(lounge, currency) };
  }
  const upgrade = upgradeEligibleData?.find(
    ({ costType, classOfService }) => costType === UPGRADE_COST_TYPES[currency] && classOfService,
  );
  if (!upgrade) return undefined;
  const { classOfService } = upgrade;
  const productClass = UpgradeMapping.getUpgradeInfo(classOfService)?.productClass;
  return { cost: readCost(upgrade, currency), class: productClass ?? classOfService };
}

/** The lowest price of all journeys; null when none is sold for the currency. */
export function getCostToExpose(solution: AncillarySolution, currency: StandaloneCurrency): number | null {
  const costs = solution.ticket.getJourneys().flatMap((journey) => findOffer(solution, journey, currency)?.cost ?? []);
  return costs.length ? Math.min(...costs) : null;
}

/** The means of payment. A price that is missing or zero hides its own. */
export function getCurrenciesSelector(solution: AncillarySolution): StandaloneCurrencyOption[] {
  const isOffered = {
    [BENEFIT_FAKE_CURRENCY]: () => true,
    [Currency.Euro]: (amount: number) => amount !== 0,
    [Currency.LoyaltyPoint]: (amount: number) => amount !== 0 && solution.availableLYP >= amount,
  };
  const currencies = [BENEFIT_FAKE_CURRENCY, Currency.Euro, Currency.LoyaltyPoint] as const;
  return currencies.flatMap((currency) => {
    const amount = getCostToExpose(solution, currency);
    return amount !== null && isOffered[currency](amount) ? [{ currency, amount }] : [];
  });
}

function readCost(
  { costEUR, costLYP }: { costEUR: number | null; costLYP: number | null },
  currency: StandaloneCurrency,
): number {
  if (currency === Currency.Euro) return CommonHelper.RoundToDecimals(costEUR ?? 0, 2);
  return currency === Currency.LoyaltyPoint ? (costLYP ?? 0) : 0;
}
