import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { SessionIntent } from '~/models/booking/booking-identity';
import type { JourneyView } from './side-view';

/** What the session makes of a train in the list. */
export interface JourneyItemViewModel {
  readonly isSelectable: boolean;
  /** The train is the one that the ticket is for now. */
  readonly isJourneyInTicket: boolean;
  readonly isFareNameVisible: boolean;
  /** What a change to this train costs. */
  readonly amountToExposeSessionEdit: number;
  /** The text above that amount. */
  readonly editingTopLabelKey: string;
}

const CHANGE_LABELS: Partial<Record<SessionIntent, string>> = {
  [SessionIntent.EditJourneyLeaveNow]: 'BOOKING.LEAVENOW.LEAVENOW',
  [SessionIntent.EditJourneyChangeTime]: 'BOOKING.CHANGETIME.CHANGETIME',
};

export function parseVM(journey: JourneyView, identity: BookingIdentity): JourneyItemViewModel {
  const isChange = identity.isSessionEditJourney();
  const isJourneyInTicket = isChange && journey.journeySellKey === identity.assetParams?.sellKeys[0];
  return {
    isSelectable: !journey.seatsNotAvailable && !(isJourneyInTicket && identity.isSessionEditJourneyLeaveNow()),
    isJourneyInTicket,
    isFareNameVisible: isJourneyInTicket || identity.isSessionBuyTicket(Currency.Euro),
    amountToExposeSessionEdit: isChange ? (journey.deltaToTicketFare ?? 0) : 0,
    editingTopLabelKey: (identity.subIntent && CHANGE_LABELS[identity.subIntent]) ?? 'BOOKING.RESULTS.PRICE_GAP',
  };
}
