import type { LoungeCostType, UpgradeCostType } from './ancillary-offers';
import type { TicketJourney } from './ticket-journey';
import type { TicketOperation } from './ticket-vocabulary';

/** What a traveller asks for on a ticket. */
export interface TicketActionPayload {
  readonly type: TicketOperation;
  /** None for what is about the whole ticket. */
  readonly journey?: TicketJourney | null;
  /** For which a better class or the lounge is bought, and how it is paid. */
  readonly journeyList?: readonly TicketJourney[];
  readonly costType?: UpgradeCostType | LoungeCostType;
  readonly currency?: string;
}
