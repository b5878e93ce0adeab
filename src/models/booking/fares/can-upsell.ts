import type { BookingIdentity } from '~/models/booking/booking-identity';
import { Currency } from '~/models/common/currency';
import type { ProductUpsell } from './upsell-fares';

/** Whether the traveller picks one of the fares of a train. Otherwise it is booked at the fare that is shown. */
export function canUpsell(identity: BookingIdentity, products: readonly ProductUpsell[]): boolean {
  const isPurchase = identity.isSessionBuy() && !identity.isSessionBuyWithCarnet();
  const isOtherTime = identity.isSessionEditJourneyLeaveNow() || identity.isSessionEditJourneyChangeTime();
  const isChange = identity.isSessionEditJourney(Currency.Euro) && !isOtherTime;
  return (isPurchase || isChange) && products.some(({ fares }) => fares.length > 0);
}
