import { Currency } from '~/models/common/currency';
import { BookingIdentity } from '~/models/booking/booking-identity';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import type { Route } from './route';
import { fitPassengers } from '~/models/booking/rules/passenger-counts';
import { IsTrainBusRoute, IsWhiteLabelCtx } from '~/models/booking/rules/route-kinds';
import { MarketFlow } from '~/models/reference/journey-enums';

/** Who sells the route. Null while it lacks a station. */
export function marketFlowOf({ dep, arr }: Route): MarketFlow | null {
  if (!dep || !arr) return null;
  return IsWhiteLabelCtx(dep, arr) ? MarketFlow.WhiteLabel : MarketFlow.Tirvo;
}

/**
 * Who may travel on a route, within its limits. Where it takes the place of one that somebody else sells, the choice begins
 * anew.
 */
export function fitPaxsToRoute(paxs: JourneyPaxs, route: Route, former: Route = route): JourneyPaxs {
  const [flow, formerFlow] = [marketFlowOf(route), marketFlowOf(former)];
  const isOtherMarket = flow !== null && formerFlow !== null && flow !== formerFlow;
  const fitted = fitPassengers(isOtherMarket ? ONE_ADULT : paxs, flow === MarketFlow.WhiteLabel);
  return fitted.pet > 0 && IsTrainBusRoute(route.dep, route.arr) ? { ...fitted, pet: 0 } : fitted;
}

/** Partners take no loyalty points. */
export function fitIdentityToRoute(identity: BookingIdentity, route: Route): BookingIdentity {
  const isRefused = identity.isSessionBuyWithLYP() && marketFlowOf(route) === MarketFlow.WhiteLabel;
  return isRefused ? new BookingIdentity({ ...identity, currency: Currency.Euro }) : identity;
}
