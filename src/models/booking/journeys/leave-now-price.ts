import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { SideView } from './side-view';

/** The least that an earlier train costs; -1 when there is none with seats. */
export function getPriceMin(journeys: SideView, identity: BookingIdentity): number {
  const ticketKey = identity.isSessionEditJourney() ? identity.assetParams?.sellKeys[0] : undefined;
  const prices = journeys
    .filter(({ seatsNotAvailable, journeySellKey }) => !seatsNotAvailable && journeySellKey !== ticketKey)
    .flatMap(({ pristine }) => pristine.JourneySpecialOperation?.LeaveNowPrice ?? []);
  return prices.length > 0 ? Math.min(...prices) : -1;
}
