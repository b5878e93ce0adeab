import { BookingIdentity } from '~/models/booking/booking-identity';
import type { Cart } from '~/models/booking/cart/cart';
import type { Promocode } from '~/models/booking/search/route';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import type { SearchRequest } from '~/models/booking/search/search-request';
import { CommonHelper } from '~/models/common/common-helper';
import { Currency } from '~/models/common/currency';
import { JourneySide } from '~/models/reference/journey-enums';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import type { Ticket } from '~/models/ticket/ticket';
import { RideRequestMode, RideSide } from '~/models/travel/ride';
import { AnalyticsEvent, AnalyticsEventParam } from './analytics-event';
import type { AnalyticsReport, ReportBundle, Reports } from './analytics-report';
import { DataLayer } from './analytics-report';
import type { AnalyticsSnapshot } from './analytics-snapshot';
import { AnalyticsAncillaryAction } from './analytics-value';
import { filterText, readCampaign, ticketActionText } from './event-details';
import { describePurchase, describeUsage } from './purchase-bundle';
import type { PushPayload } from './push-message';
import { bookedRouteText, longDate, requestRouteText } from './route-text';
import { ScreenName } from './screen-name';
import { screenNameText } from './screen-name-text';
import { describeResults, describeSearch } from './search-bundle';

/** What is reported of bookings and tickets, one function for each report of the app. */

const param = AnalyticsEventParam;

const tellDetail = (event: AnalyticsEvent, detail: string, dataLayer?: DataLayer): Reports => [
  { event, params: { [param.EVENT_DETAIL]: detail }, dataLayer },
];

const tellScreen = (screenName: ScreenName, identity: BookingIdentity, params: ReportBundle = {}): Reports => [
  {
    event: AnalyticsEvent.SCREEN_VIEW,
    params: { ...params, [param.SCREEN_NAME]: screenNameText({ screenName }, identity) },
  },
];

// The steps of a booking

export function trackBookingFlow_search(
  now: AnalyticsSnapshot,
  request: SearchRequest | null = now.booking.searchReq,
): Reports {
  const { identity, dates } = now.booking;
  return tellScreen(ScreenName.BookingSearch, identity, {
    ...describeSearch(now, request ? requestRouteText(request) : '', request),
    [param.DEPARTURE_DATE_OUTBOUND]: longDate(dates.outbound),
    ...(dates.inbound && { [param.DEPARTURE_DATE_INBOUND]: longDate(dates.inbound) }),
  });
}

const sideOf = (side: JourneySide | null, isOutbound: boolean): JourneySide =>
  side ?? (isOutbound ? JourneySide.Outbound : JourneySide.Inbound);

export function trackBookingFlow_resultsBySide(
  now: AnalyticsSnapshot,
  side: JourneySide | null,
  isOutbound: boolean,
): Reports {
  const shown = sideOf(side, isOutbound);
  const screenName = shown === JourneySide.Outbound ? ScreenName.BookingResultOut : ScreenName.BookingResultIn;
  return tellScreen(screenName, now.booking.identity, describeResults(now, shown));
}

export function trackBookingFlow_upsellFareBySide(
  now: AnalyticsSnapshot,
  side: JourneySide | null,
  isOutbound: boolean,
): Reports {
  const { identity, cart } = now.booking;
  const shown = sideOf(side, isOutbound);
  const screenName = shown === JourneySide.Outbound ? ScreenName.BookingUpsellOut : ScreenName.BookingUpsellIn;
  return tellScreen(screenName, identity, { ...describeResults(now, shown), [param.ROUTE]: bookedRouteText(cart) });
}

export const trackBookingFlow_passengers = ({ booking: { identity, cart } }: AnalyticsSnapshot): Reports =>
  tellScreen(ScreenName.BookingPax, identity, { [param.ROUTE]: bookedRouteText(cart) });

export function trackBookingFlow_payment({ booking: { identity, cart } }: AnalyticsSnapshot): Reports {
  const { fareLockTotalCost, totalCost } = cart.amountsRecap;
  const price = fareLockTotalCost > 0 ? fareLockTotalCost : totalCost;
  const total = cart.identity.currency === Currency.Carnet ? 0 : price;
  const isChange = cart.identity.isSessionEditJourney() || cart.identity.isSessionEditPaxs();
  // A change of a ticket bought with points is paid in euro.
  const isPaidOtherwise = identity.currency === Currency.LoyaltyPoint && isChange;
  const shown = isPaidOtherwise ? new BookingIdentity({ ...cart.identity, currency: Currency.Euro }) : identity;
  return tellScreen(ScreenName.BookingPayment, shown, {
    [param.AMOUNT_TOTAL]: CommonHelper.RoundToDecimals(total, 2),
    [param.ROUTE]: bookedRouteText(cart),
  });
}

export const trackBookingFlow_success = ({ booking }: AnalyticsSnapshot, ticket: Ticket): Reports =>
  tellScreen(ScreenName.BookingThankYou, booking.identity, { [param.ROUTE]: bookedRouteText(ticket) });

export const trackViewTicketDetail = ({ booking }: AnalyticsSnapshot): Reports =>
  tellScreen(ScreenName.TicketDetail, booking.identity);

// What was bought

export function trackSuccessTicketPurchase(
  _now: AnalyticsSnapshot,
  ticket: Ticket,
  promocode: Promocode | null,
  cart: Cart,
): Reports {
  const purchase = { event: AnalyticsEvent.PURCHASE, params: describePurchase({ ticket, cart, promocode }) };
  const spend = (event: AnalyticsEvent, kind: 'Coupon' | 'Loyalty'): AnalyticsReport => ({
    event,
    params: describeUsage({ ticket, cart }, kind),
    dataLayer: DataLayer.UserAndRoute,
  });
  if (cart.identity.isSessionBuyWithCarnet()) return [purchase, spend(AnalyticsEvent.UTILIZZO_COUPON, 'Coupon')];
  if (cart.identity.isSessionBuyWithLYP()) return [purchase, spend(AnalyticsEvent.UTILIZZO_LOYALTY, 'Loyalty')];
  return [purchase];
}

// Ancillaries

const upgradeActions: Readonly<Partial<Record<AnalyticsAncillaryAction, string>>> = {
  [AnalyticsAncillaryAction.ShowOffer]: 'Comparsa popup',
  [AnalyticsAncillaryAction.AgreeOffer]: 'Click popup si ne approfitto',
  [AnalyticsAncillaryAction.RefuseOffer]: 'Click popup non sono interessato',
  [AnalyticsAncillaryAction.Add]: 'Aggiungi',
  [AnalyticsAncillaryAction.Remove]: 'Elimina',
};

const tellAncillary = (detail: string): Reports =>
  tellDetail(AnalyticsEvent.ANCILLARY_FEE, detail, DataLayer.UserAndRoute);

export function trackEventAncillaryLounge(
  _now: AnalyticsSnapshot,
  action: AnalyticsAncillaryAction,
  station: string,
): Reports {
  const done = action === AnalyticsAncillaryAction.Add ? 'Aggiungi' : 'Elimina';
  return tellAncillary(`Accesso alla lounge::${done}: lounge ${station}`);
}

export const trackEventAncillaryUpgrade = (_now: AnalyticsSnapshot, action: AnalyticsAncillaryAction): Reports =>
  tellAncillary(`Upgrade di classe::${upgradeActions[action] ?? ''}: upgrade`);

export function trackEventAncillaryChangeSeat(_now: AnalyticsSnapshot, action: AnalyticsAncillaryAction): Reports {
  const price = action === AnalyticsAncillaryAction.ChangeSeat ? 'a pagamento' : 'gratuitamente';
  return tellAncillary(`Cambio posto::Conferma: cambio posto ${price}`);
}

// Tickets, filters, taxis, push messages

export const trackEventTicketAction = (
  _now: AnalyticsSnapshot,
  action: string,
  ticket: Ticket | null = null,
  journey: TicketJourney | null = null,
): Reports => tellDetail(AnalyticsEvent.TICKET_ACTION, ticketActionText(action, ticket, journey), DataLayer.All);

export const trackFilterSearch = (_now: AnalyticsSnapshot, filter: SearchFilter): Reports =>
  tellDetail(AnalyticsEvent.FILTER_SEARCH, filterText(filter), DataLayer.UserAndRoute);

export function trackEventUberService(
  _now: AnalyticsSnapshot,
  pageContext: string,
  { side, station }: { readonly side: RideSide; readonly station: { readonly name: string } },
  mode: RideRequestMode,
): Reports {
  const experience = mode === RideRequestMode.Reserved ? 'reserved' : 'onDemand';
  const end = side === RideSide.DropOff ? 'dropOff' : 'pickup';
  const detail = `page: ${pageContext}, experience: ${experience}, side: ${end}, station: ${station.name}`;
  return tellDetail(AnalyticsEvent.UBER_LAUNCH, detail);
}

export function trackUTMCampaign(_now: AnalyticsSnapshot, push: PushPayload): Reports {
  const params = readCampaign(push.Notification.track_url);
  return Object.keys(params).length > 0 ? [{ event: AnalyticsEvent.CAMPAIGN_BY_PUSH, params }] : [];
}
