import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import type { Route } from './route';
import { MarketFlow } from '~/models/reference/journey-enums';
import { StationClass } from '~/models/reference/station';
import { createStation } from '~/testing/booking-fixtures';
import { fitIdentityToRoute, fitPaxsToRoute, marketFlowOf } from './market-flow';

const roma = createStation('RMT');
const own: Route = { dep: roma, arr: createStation('MC_') };
const byBus: Route = { dep: roma, arr: createStation('MTR', StationClass.BUS) };
const partner: Route = { dep: createStation('PAR', StationClass.WHITELABEL), arr: roma };
const half: Route = { dep: roma, arr: null };
const family = { ...ONE_ADULT, adult: 2, child: 1, pet: 1 };

describe('the market of a route', () => {
  it.each<[string, Route, MarketFlow | null]>([
    ['the operator', own, MarketFlow.Tirvo],
    ['the operator, with a bus', byBus, MarketFlow.Tirvo],
    ['a partner', partner, MarketFlow.WhiteLabel],
    ['nobody yet', half, null],
  ])('belongs to %s', (_, route, flow) => {
    expect(marketFlowOf(route)).toBe(flow);
  });

  it.each([
    ['stay on another route of the operator', own, own, family],
    ['stay when the route is complete for the first time, but for the dog', half, partner, { ...family, pet: 0 }],
    ['begin anew at a partner', own, partner, ONE_ADULT],
    ['begin anew when the operator has them back', partner, own, ONE_ADULT],
    ['leave the dog at home when a bus is on the way', own, byBus, { ...family, pet: 0 }],
  ])('decides who travels: they %s', (_, former, next, expected) => {
    expect(fitPaxsToRoute(family, next, former)).toEqual(expected);
  });

  it('takes points for its own routes only', () => {
    const points = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.LoyaltyPoint });
    expect([own, half, partner].map((route) => fitIdentityToRoute(points, route).currency)).toEqual([
      Currency.LoyaltyPoint,
      Currency.LoyaltyPoint,
      Currency.Euro,
    ]);
  });
});
