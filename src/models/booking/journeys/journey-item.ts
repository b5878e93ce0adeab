import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import { SessionIntent } from '~/models/booking/booking-identity';
import { isBrenvik } from '~/models/booking/fares/brenvik';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { PaxTypeMapper } from '~/models/booking/passengers/pax-type-mapper';
import type { JourneyView, SideView } from './side-view';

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

/** Whether several people pay the prices of the list each: in points, a compartment costs its price for everybody. */
export function arePricesPerPerson(journeys: SideView, identity: BookingIdentity, paxs: JourneyPaxs | null): boolean {
  const { currency, subIntent } = identity;
  const hasFares = identity.isSessionBuyTicket() ? currency !== Currency.Carnet : !subIntent;
  if (!hasFares || PaxTypeMapper.PassengerWithSeatsTotal(paxs) < 2) return false;
  const priced = journeys.filter(({ seatsNotAvailable }) => !seatsNotAvailable);
  const isForAll = ({ productElected }: JourneyView) =>
    currency === Currency.LoyaltyPoint && isBrenvik(productElected?.key);
  return priced.length > 0 && !priced.some(isForAll);
}
