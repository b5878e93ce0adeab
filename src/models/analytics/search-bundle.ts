import type { Cart } from '~/models/booking/cart/cart';
import type { SearchRequest } from '~/models/booking/search/search-request';
import { isCorporateEdition } from '~/models/common/edition';
import { CommonHelper } from '~/models/common/common-helper';
import { Currency } from '~/models/common/currency';
import { JourneySide } from '~/models/reference/journey-enums';
import { AnalyticsEventParam as param } from './analytics-event';
import type { ReportBundle } from './analytics-report';
import type { AnalyticsSnapshot } from './analytics-snapshot';
import { offerOf } from './purchase-bundle';
import { longDate, routeText } from './route-text';
import { yesOrNo } from './yes-or-no';

export function describeSearch(now: AnalyticsSnapshot, route: string, request: SearchRequest | null): ReportBundle {
  return {
    [param.SESSION_WITH_CUSTOMER]: yesOrNo(now.isCustomerLogged),
    [param.MARKET]: route,
    [param.ROUTE]: route,
    [param.PROMO_CODE]: now.booking.promocode?.code ?? '',
    ...(request && countPassengers(request)),
  };
}

function countPassengers(request: SearchRequest): ReportBundle {
  const { AdultNumber, SeniorNumber, YoungNumber, ChildNumber, InfantNumber } = request;
  if (isCorporateEdition()) return { [param.NUMBER_PASSENGERS]: AdultNumber, [param.NUMBER_ADULTS]: AdultNumber };
  return {
    [param.NUMBER_PASSENGERS]: AdultNumber + YoungNumber + ChildNumber + SeniorNumber + InfantNumber,
    [param.NUMBER_ADULTS]: AdultNumber,
    [param.NUMBER_SENIOR]: SeniorNumber,
    [param.NUMBER_YOUNG]: YoungNumber,
    [param.NUMBER_CHILDREN]: ChildNumber,
    [param.NUMBER_INFANT]: InfantNumber,
  };
}

/** With the journey that is in the cart on this side. */
export function describeResults(now: AnalyticsSnapshot, side: JourneySide): ReportBundle {
  const { cart, searchReq } = now.booking;
  const { journeyOut } = cart;
  const route = journeyOut ? routeText(journeyOut.dep.code, journeyOut.arr.code, searchReq?.RoundTrip) : '';
  return { ...describeSearch(now, route, searchReq), ...describeJourney(cart, side) };
}

const journeyParams = {
  [JourneySide.Outbound]: {
    date: param.DEPARTURE_DATE_OUTBOUND,
    offer: param.OFFER_OUTBOUND,
    train: param.TRAIN_NUMBER_OUTBOUND,
    amount: param.AMOUNT_OUTBOUND,
  },
  [JourneySide.Inbound]: {
    date: param.DEPARTURE_DATE_INBOUND,
    offer: param.OFFER_INBOUND,
    train: param.TRAIN_NUMBER_INBOUND,
    amount: param.AMOUNT_INBOUND,
  },
};

function describeJourney(cart: Cart, side: JourneySide): ReportBundle {
  const journey = side === JourneySide.Outbound ? cart.journeyOut : cart.journeyIn;
  if (!journey) return {};
  const names = journeyParams[side];
  const ride = journey.pristine.Segments.at(0);
  const decimals = cart.quotationCurrency === Currency.LoyaltyPoint ? 0 : 2;
  return {
    [names.date]: longDate(journey.depTime),
    [names.offer]: offerOf(journey),
    [names.train]: ride?.RFITrainNumber || ride?.TrainNumber || '',
    [names.amount]: CommonHelper.RoundToDecimals(cart.getAmountTotalFareOfJourney(journey), decimals),
  };
}
