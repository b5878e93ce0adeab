import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Route } from '~/models/booking/search/route';
import { FlowContext } from '~/models/reference/flow-context';
import type { Place } from '~/models/reference/place';
import { StationClass } from '~/models/reference/station';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { UpdateRoute } from '~/store/booking/booking-actions';
import { ProductShopUpdateRoute } from '~/store/shop/shop-actions';
import { RoutePnlComponent } from './route-panel';

const ROMA = { code: 'RMT', name: 'Roma Termini', stationClass: StationClass.TRAIN };
const MILANO = { stationCode: 'MC_', cityName: 'Milano' };

describe('RoutePnlComponent', () => {
  const dispatch = vi.fn();

  function show(inputs: Record<string, unknown>) {
    const panel = TestBed.createComponent(RoutePnlComponent);
    for (const [name, value] of Object.entries(inputs)) panel.componentRef.setInput(name, value);
    panel.detectChanges();
    const asked: StationFinderParams[] = [];
    const switched: Route<Place>[] = [];
    panel.componentInstance.select.subscribe((params) => asked.push(params));
    panel.componentInstance.switch.subscribe((route) => switched.push(route));
    const buttons = [...(panel.nativeElement as HTMLElement).querySelectorAll('button')];
    return { buttons, asked, switched };
  }

  beforeEach(() => {
    dispatch.mockClear();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: Store, useValue: { dispatch } }],
    });
  });

  it.each([
    ['empty', {}, ['departure']],
    ['with a departure', { itemFrom: ROMA }, ['departure', 'arrival']],
    ['locked', { itemFrom: ROMA, routeLocked: true }, []],
    ['on Home', { lightMode: true, routeLocked: true }, ['departure', 'departure']],
  ])('%s lets the traveller choose what can be chosen', (_, inputs, places) => {
    const { buttons, asked } = show(inputs);
    buttons.slice(0, 2).forEach((button) => button.click());
    expect(asked.map(({ placeToShow }) => placeToShow)).toEqual(places);
  });

  it('names stations and cities, and asks for what is missing', () => {
    const texts = (inputs: object) => show({ ...inputs }).buttons.map((button) => button.textContent?.trim());
    expect(texts({ itemFrom: ROMA })[0]).toContain('Roma Termini');
    expect(texts({ itemFrom: ROMA })[1]).toContain('BOOKING.SEARCH.STATION_ARR');
    const cities = texts({ itemTo: MILANO, context: FlowContext.PRODUCT_SHOP });
    expect(cities[0]).toContain('BOOKING.SEARCH.CITY_DEP');
    expect(cities[1]).toContain('Milano');
  });

  it.each([
    [FlowContext.BOOKING, [UpdateRoute({ dep: null, arr: ROMA })]],
    [FlowContext.PRODUCT_SHOP, [ProductShopUpdateRoute({ dep: null, arr: ROMA })]],
    [FlowContext.REALTIME, []],
  ])('exchanges the ends in the flow "%s", also of a locked route', (context, actions) => {
    const { buttons, switched } = show({ itemFrom: ROMA, context, routeLocked: true });
    buttons[2].click();
    expect(dispatch.mock.calls.flat()).toEqual(actions);
    expect(switched).toEqual([{ dep: null, arr: ROMA }]);
  });
});
