import { TestBed } from '@angular/core/testing';
import type { Booking, Journey } from '~/models/api/booking-records';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import { SearchRequest } from '~/models/booking/search/search-request';
import { Currency } from '~/models/common/currency';
import { VyxConnectionsSvc } from '~/services/reference/content/vyx-connections-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { StationSvc } from '~/services/reference/station-svc';
import { lastValueInVirtualTime, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { deepFreeze } from '~/testing/train-fixtures';
import { AvailabilityReducer } from './availability-reducer';
import { TrainSearch } from './train-search';

describe('AvailabilityReducer', () => {
  let reducer: AvailabilityReducer;
  const purchase = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd()] });
    reducer = TestBed.inject(AvailabilityReducer);
    const { auth } = TestBed.inject(TrainSearch);
    await auth.setupStorage();
    await lastValueInVirtualTime(auth.autologin());
    for (const svc of [
      TestBed.inject(StationSvc),
      TestBed.inject(VyxFareGridsSvc),
      TestBed.inject(VyxConnectionsSvc),
    ]) {
      await svc.setupStorage();
      await lastValueInVirtualTime(svc.sync(true));
    }
  });

  async function search(DepartureStation: string, ArrivalStation: string): Promise<Journey[]> {
    const request = new SearchRequest({ DepartureStation, ArrivalStation, AdultNumber: 2 });
    const today = new Date();
    request.composeDates(new Date(today.getFullYear(), today.getMonth(), today.getDate() + 3));
    const { answer } = await lastValueInVirtualTime(TestBed.inject(TrainSearch).getAvailableTrains(request));
    return deepFreeze(answer.JourneyDateMarkets?.[0].Journeys ?? []);
  }

  it("shows the operator's trains at the price of one of two adults, with every fare by class", async () => {
    const journeys = await search('RMT', 'MC_');
    const view = reducer.createSideView(journeys, purchase);
    expect(view).toHaveLength(journeys.length - 1);
    expect(view[0]).toMatchObject({ dep: { name: 'Roma Termini' }, arr: { name: 'Milano Centrale' } });

    const onSale = view.filter(({ seatsNotAvailable }) => !seatsNotAvailable);
    expect(view.length - onSale.length).toBe(1);
    for (const train of onSale) {
      expect(train.amountElected).toBe((train.fareElected?.DiscountedFarePrice ?? 0) / 2);
      const products = reducer.upsellFaresByProduct(train);
      const fares = products.flatMap((product) => product.fares);
      expect(fares).toHaveLength(train.faresFiltered?.length ?? 0);
      expect(products[0].product.productInfoVyx?.displayName).toBe('Kelvra');
    }
  });

  it('reads a ticket at what it cost in the currency that has paid it, whatever the session is about', async () => {
    const [{ Segments, ...journey }] = await search('RMT', 'MC_');
    const [{ Fares: [compartment] = [], ...segment }] = Segments;
    const Fare = { ...compartment, ProductClass: ProductClass.Brenvik };
    const bookingRecord = { Journeys: [{ ...journey, Segments: [{ ...segment, Fare }] }] } as Booking;
    const amounts = [Currency.LoyaltyPoint, Currency.Euro].map(
      (currency) => reducer.createTicketView({ bookingRecord, currency })[0].amountElected,
    );
    expect(amounts).toEqual([Fare.DiscountedFarePrice, Fare.DiscountedFarePrice / 2]);
  });

  it('tells how the journey goes on by bus', async () => {
    const [view] = reducer.createSideView(await search('BC_', 'CTZ'), purchase);
    expect(view).toMatchObject({ changes: { num: 1, type: 'TB' }, arr: { name: "Cortina d'Ampezzo" } });
    expect(view.itinerary.change?.shortDesc).not.toBe('');
  });
});
