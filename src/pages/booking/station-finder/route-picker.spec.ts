import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { FlowContext } from '~/models/reference/flow-context';
import { JourneyPlace } from '~/models/reference/journey-enums';
import { StationClass } from '~/models/reference/station';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { NavPages } from '~/models/ui/nav-pages';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { UpdateRoute } from '~/store/booking/booking-actions';
import { ProductShopUpdateRoute } from '~/store/shop/shop-actions';
import { RoutePicker } from './route-picker';

const ROMA = { code: 'RMT', name: 'Roma Termini', stationClass: StationClass.TRAIN };
const BARI = { code: 'BRC', name: 'Bari Centrale', stationClass: StationClass.TRAIN };
const MILANO = { code: 'MC_', name: 'Milano Centrale', stationClass: StationClass.TRAIN };

describe('RoutePicker', () => {
  const dispatch = vi.fn();
  const push = vi.fn();
  const helper = { resetToSearchPage: vi.fn(), backToPage: vi.fn(), resetToTirvoInViaggioPage: vi.fn() };

  const request = (context: FlowContext, placeToShow: JourneyPlace): StationFinderParams => ({
    journey: { dep: ROMA, arr: BARI },
    placeToShow,
    filter: { byMacCode: 'RM0' },
    context,
    routesGranted: [{ dep: 'MC_', arr: 'BRC' }],
  });

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: Store, useValue: { dispatch } },
        { provide: PageStack, useValue: { push } },
        { provide: NavigationHelper, useValue: helper },
      ],
    });
  });

  it.each([
    [FlowContext.BOOKING, [UpdateRoute({ dep: MILANO, arr: null })]],
    [FlowContext.PRODUCT_SHOP, [ProductShopUpdateRoute({ dep: MILANO, arr: null })]],
    [FlowContext.REALTIME, []],
  ])('goes on from a departure to its arrivals, in the flow "%s"', (context, actions) => {
    void TestBed.inject(RoutePicker).pick(request(context, JourneyPlace.Departure), MILANO);
    expect(dispatch.mock.calls.flat()).toEqual(actions);
    const next = { ...request(context, JourneyPlace.Arrival), journey: { dep: MILANO, arr: null }, filter: {} };
    expect(push.mock.calls).toEqual([[NavPages.STATION_FINDER, next]]);
  });

  it.each([
    [FlowContext.BOOKING, helper.resetToSearchPage, {}],
    [FlowContext.PRODUCT_SHOP, helper.backToPage, NavPages.PRODUCT_SHOP],
    [FlowContext.REALTIME, helper.resetToTirvoInViaggioPage, { journey: { dep: ROMA, arr: MILANO } }],
  ])('leads back from an arrival to the page of the flow "%s"', (context, goBack, params) => {
    void TestBed.inject(RoutePicker).pick(request(context, JourneyPlace.Arrival), MILANO);
    expect(dispatch).toHaveBeenCalledTimes(context === FlowContext.REALTIME ? 0 : 1);
    expect(goBack.mock.calls.map(([first]) => first as unknown)).toMatchObject([params]);
    expect(push).not.toHaveBeenCalled();
  });
});
