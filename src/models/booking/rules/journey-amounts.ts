import type { Fare, PaxFare } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { isBrenvik } from '~/models/booking/fares/brenvik';
import { findPaxFare } from '~/models/booking/fares/pax-fare';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { CommonHelper } from '~/models/common/common-helper';

/** A journey of the ticket that is changed, of which only the fare counts. */
export interface TicketFare {
  readonly fareElected?: Fare;
}

type PricedView = Pick<JourneyView, 'fareElected' | 'productElected' | 'paxTypeExposed'>;

/** What a journey costs one passenger. Paid in points, a compartment costs its price for everybody. */
export function ApplyRule_journeyAmountElected(
  view: PricedView | null,
  currency: Currency | null,
  paxFare: PaxFare | undefined = findPaxFare(view?.fareElected, view?.paxTypeExposed),
): number {
  if (!view?.fareElected) return 0;
  return currency === Currency.LoyaltyPoint && isBrenvik(view.productElected?.key)
    ? view.fareElected.DiscountedFarePrice
    : (paxFare?.DiscountedPaxFarePrice ?? 0);
}

/** What a passenger pays to travel on this journey instead of the ticket's own. */
export function ApplyRule_deltaAmountForEditTicket(
  view: JourneyView,
  ticketJourney: TicketFare | null,
  identity: BookingIdentity,
): number {
  if (identity.isSessionEditJourneyChangeTime()) return 0;
  if (identity.isSessionEditJourneyLeaveNow()) return view.pristine.JourneySpecialOperation?.LeaveNowPrice ?? 0;

  const ticketPaxFare = findPaxFare(ticketJourney?.fareElected, view.paxTypeExposed);
  if (!ticketPaxFare) return 0;
  const isPaidInPoints = identity.currency === Currency.LoyaltyPoint;
  const paid = isPaidInPoints ? ticketPaxFare.DiscountedPaxPrice : ticketPaxFare.DiscountedPaxFarePrice;
  return CommonHelper.RoundFloats((view.amountElected ?? 0) - paid);
}
