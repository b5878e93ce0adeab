import { TestBed } from '@angular/core/testing';
import { Actions, ofType, provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { StackView, StackViewDelegate } from '~/services/ui/navigation/stack-view';
import { ResetSearchPanelData, UpdatePaxs, UpdateRoute } from '~/store/booking/booking-actions';
import { storeBooking } from '~/store/booking/booking-selectors';
import { SessionEffects } from '~/store/effects/session-effects';
import { rootReducers } from '~/store/root-state';
import { createStation } from '~/testing/booking-fixtures';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { HomePage } from './home';

describe('HomePage', () => {
  it('begins a new purchase each time it appears, and never while another page covers it', async () => {
    TestBed.configureTestingModule({
      imports: [HomePage],
      providers: [
        provideSimulatedBackEnd(),
        provideStore(rootReducers),
        provideEffects(SessionEffects),
        provideTranslateService(),
        { provide: PAGE_TABLE, useValue: [] },
      ],
    }).overrideComponent(HomePage, { set: { imports: [], template: '' } });
    await TestBed.compileComponents();
    const store = TestBed.inject<Store<object>>(Store);
    const booking = store.selectSignal(storeBooking);
    const resets = vi.fn();
    TestBed.inject(Actions).pipe(ofType(ResetSearchPanelData)).subscribe(resets);

    const view = new StackView(NavPages.HOME, HomePage, undefined);
    const page = await TestBed.inject(StackViewDelegate).attachViewToDom(document.body, HomePage, view);
    const tell = (name: string) => page.dispatchEvent(new Event(name));
    expect(resets).not.toHaveBeenCalled();

    for (const visit of [1, 2]) {
      tell('ionViewWillEnter');
      tell('ionViewDidEnter');
      expect(resets).toHaveBeenCalledTimes(visit);
      expect(booking().route).toEqual({ dep: null, arr: null });
      expect(booking().paxs).toEqual(ONE_ADULT);
      expect(booking().cart.identity).toMatchObject({ intent: 'BuyTicket', currency: 'EUR' });

      tell('ionViewWillLeave');
      TestBed.inject(StoreHelper).setSessionBuyWithLoyalty();
      store.dispatch(UpdateRoute({ dep: createStation('RMT'), arr: createStation('MC_') }));
      store.dispatch(UpdatePaxs({ ...ONE_ADULT, adult: 3 }));
      expect(booking().route.dep?.code).toBe('RMT');
    }
  });
});
