import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { provideIonic } from '~/app/provide-ionic';
import { Currency } from '~/models/common/currency';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { StationClass } from '~/models/reference/station';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { StationSvc } from '~/services/reference/station-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { StackView } from '~/services/ui/navigation/stack-view';
import { Windows } from '~/services/ui/overlays/windows';
import { UpdatePaxs, UpdateRoute } from '~/store/booking/booking-actions';
import { storeBooking } from '~/store/booking/booking-selectors';
import { createStation } from '~/testing/booking-fixtures';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { RecentSearches } from './recent-searches';
import { SearchPnlLight } from './search-panel-light';

const ROMA = createStation('RMT');
const SIENA = createStation('SNA', StationClass.WHITELABEL);

describe('the search on Home', () => {
  const push = vi.fn();
  let picked: { DepartureStation: string; ArrivalStation: string };
  const store = () => TestBed.inject<Store<object>>(Store);
  const booking = () => store().selectSignal(storeBooking)();

  beforeEach(() => {
    push.mockClear();
    const view = new StackView(NavPages.HOME, SearchPnlLight, {});
    view.enter();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: StackView, useValue: view },
        { provide: PageStack, useValue: { push } },
        {
          provide: Windows,
          useValue: { open: () => Promise.resolve({ willClose: Promise.resolve({ data: { req: picked } }) }) },
        },
        {
          provide: StationSvc,
          useValue: { findByCode: (code: string) => [ROMA, SIENA].find((station) => station.code === code) },
        },
      ],
    });
  });

  async function tap(fixture: ComponentFixture<unknown>, name: string): Promise<void> {
    await fixture.whenStable();
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(name)!.click();
    await fixture.whenStable();
  }

  it.each([
    ['to the stations', { dep: ROMA, arr: null }, NavPages.STATION_FINDER, Currency.LoyaltyPoint],
    ['with a whole route to a search in euro', { dep: ROMA, arr: SIENA }, NavPages.BOOKING_SEARCH, Currency.Euro],
  ])('leads %s', async (_, route, page, currency) => {
    TestBed.inject(StoreHelper).setSessionBuyWithLoyalty();
    store().dispatch(UpdateRoute(route));
    await tap(TestBed.createComponent(SearchPnlLight), 'route-pnl button');
    expect(push.mock.calls.map(([name]) => name as unknown)).toEqual([page]);
    expect(booking().identity.currency).toBe(currency);
  });

  it.each([
    ['on Home', true, 'GONE', { dep: SIENA, arr: null }, 3],
    ['over one that somebody else sells', false, 'RMT', { dep: SIENA, arr: ROMA }, 1],
  ])('takes the route of a recent search, picked %s', async (_, lightMode, ArrivalStation, route, adult) => {
    picked = { DepartureStation: 'SNA', ArrivalStation };
    store().dispatch(UpdateRoute({ dep: ROMA, arr: createStation('MC_') }));
    store().dispatch(UpdatePaxs({ ...ONE_ADULT, adult: 3 }));
    const recent = TestBed.createComponent(RecentSearches);
    recent.componentRef.setInput('lightMode', lightMode);
    await tap(recent, 'ion-button');
    await vi.waitFor(() => expect(booking().route).toEqual(route));
    expect(booking().cart.paxs).toEqual({ ...ONE_ADULT, adult });
    expect(push).toHaveBeenCalledTimes(lightMode ? 1 : 0);
  });
});
