import type { Currency } from '~/models/common/currency';
import type { LoungeCostType, UpgradeCostType } from '~/models/ticket/ancillary-offers';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import type { TicketOperation } from '~/models/ticket/ticket-vocabulary';

/** Stands among the currencies for a loyalty benefit that pays. */
export const BENEFIT_FAKE_CURRENCY = 'BENEFIT';

export type StandaloneCurrency = Currency.Euro | Currency.LoyaltyPoint | typeof BENEFIT_FAKE_CURRENCY;

interface StandaloneChoice {
  /** In the order in which they were chosen. */
  readonly journeyList: readonly TicketJourney[];
  readonly currency: StandaloneCurrency;
}

/** A lounge or an upgrade that the traveller wants for a finished ticket. */
export type StandaloneModalResponse =
  | (StandaloneChoice & { readonly type: TicketOperation.EditLounge; readonly costType: LoungeCostType })
  | (StandaloneChoice & { readonly type: TicketOperation.EditUpgrade; readonly costType: UpgradeCostType });

/** Other seats or an earlier train, on the first journey that allows it. */
export interface StandaloneJourneyResponse {
  readonly type: TicketOperation.EditSeats | TicketOperation.EditLeaveNow;
  readonly journey: TicketJourney | undefined;
}

export type StandaloneResponse = StandaloneModalResponse | StandaloneJourneyResponse;
