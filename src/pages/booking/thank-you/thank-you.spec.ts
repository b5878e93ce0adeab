import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { Store } from '@ngrx/store';
import { provideAppStore } from '~/app/provide-app-store';
import { provideIonic } from '~/app/provide-ionic';
import { Currency } from '~/models/common/currency';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import type { Carnet } from '~/models/shop/carnet';
import { TicketSpecialType } from '~/models/ticket/ticket-vocabulary';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AppRatingSvc } from '~/services/analytics/app-rating-svc';
import { AppsFlyerSvc } from '~/services/analytics/apps-flyer-svc';
import { StoreHelper } from '~/services/booking/store-helper';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { provideTranslations } from '~/services/ui/translations';
import { storeIdentity } from '~/store/booking/booking-selectors';
import { createStation } from '~/testing/booking-fixtures';
import { createBoughtTicket, createRide } from '~/testing/bought-tickets';
import { showPage } from '~/testing/show-page';
import { BookingThankYouPage } from './thank-you';

const journey = createRide('OUT', ['RMT', 'MC_'], new Date());

describe('BookingThankYouPage', () => {
  const setPages = vi.fn(() => Promise.resolve(true));
  const trackPurchaseEvent = vi.fn();
  const promptForRatingRequest = vi.fn();

  beforeEach(() => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideTranslations(),
        provideHttpClient(),
        provideAppStore(),
        { provide: PageStack, useValue: { setPages } },
        { provide: PAGE_TABLE, useValue: [] },
        { provide: AppsFlyerSvc, useValue: { trackPurchaseEvent } },
        { provide: AppRatingSvc, useValue: { promptForRatingRequest } },
      ],
    });
  });

  const identity = () => TestBed.inject(Store).selectSignal(storeIdentity)();
  const payWithCarnet = (couponsAvailable: number): void => {
    const [dep, arr] = ['RMT', 'MC_'].map((code) => createStation(code));
    const carnet: Partial<Carnet> = { carnetId: 'C1', dep, arr, validDates: [], couponsAvailable };
    TestBed.inject(StoreHelper).setSessionBuyWithCarnet(carnet as Carnet);
  };

  it('takes one more coupon of the carnet, however often it is asked', async () => {
    payWithCarnet(2);
    const page = await showPage(BookingThankYouPage, { model: createBoughtTicket([journey]) });
    page.tap('.again ion-button');
    page.tap('.again ion-button');
    page.leave();
    expect([identity().carnet?.couponsAvailable, identity().currency]).toEqual([1, Currency.Carnet]);
    expect(setPages).toHaveBeenCalledOnce();
  });

  it('ends the session when it is left, once, and counts the money once, but each time that it is seen', async () => {
    payWithCarnet(1);
    const seen = vi.spyOn(TestBed.inject(AnalyticsSvc), 'trackBookingFlow_success');
    const page = await showPage(BookingThankYouPage, { model: createBoughtTicket([journey]) });
    expect(page.find('.again')).toEqual([]);
    page.leave();
    expect(identity().currency).toBe(Currency.Euro);

    page.enter();
    expect(trackPurchaseEvent).toHaveBeenCalledOnce();
    expect(seen).toHaveBeenCalledTimes(2);
    expect(promptForRatingRequest).toHaveBeenCalledTimes(2);
    // Another purchase has begun by the time the page goes for good.
    TestBed.inject(StoreHelper).setSessionBuyWithLoyalty();
    page.leave();
    expect(identity().currency).toBe(Currency.LoyaltyPoint);
  });

  it('leaves the session alone that a link from this page has begun', async () => {
    const page = await showPage(BookingThankYouPage, { model: createBoughtTicket([journey]) });
    TestBed.inject(StoreHelper).setSessionBuyWithLoyalty();
    page.leave();
    expect(identity().currency).toBe(Currency.LoyaltyPoint);
  });

  it('tells first that a price is only locked, also of a gift', async () => {
    const specialTypes = [TicketSpecialType.LoyaltyGiftBooking];
    const gift = createBoughtTicket([journey], {}, { specialTypes });
    const locked = createBoughtTicket([journey], {}, { specialTypes, fareLockInfoChoice: {} as FareLockChoice });
    const heads = async (model: typeof gift) =>
      (await showPage(BookingThankYouPage, { model }))
        .find('fareLock-view, loyalty-gift-view, .tv-done')
        .map(({ localName }) => localName);
    expect(await heads(gift)).toEqual(['loyalty-gift-view']);
    expect(await heads(locked)).toEqual(['farelock-view']);
  });
});
