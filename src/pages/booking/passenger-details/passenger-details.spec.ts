import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { provideIonic } from '~/app/provide-ionic';
import type { Cart } from '~/models/booking/cart/cart';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import { findSeatOnTrain } from '~/models/booking/seats/passenger-seats';
import { JourneySide } from '~/models/reference/journey-enums';
import { SeatMapFlow } from '~/services/booking/seats/seat-map-flow';
import { SeatOffers } from '~/services/booking/seats/seat-offers';
import { HoldFlow } from '~/services/booking/hold-flow';
import { UpdateCart } from '~/store/booking/booking-actions';
import { storeCart } from '~/store/booking/booking-selectors';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { putTrainInCart } from '~/testing/cart-with-train';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { PretendedScreen, provideStoreWithEffects } from '~/testing/store-with-effects';
import { Traveller } from '~/testing/traveller';
import type { Simulator } from '../../../../simulator/simulator';
import { createSimulator } from '../../../../simulator/simulator';
import { PassengerDetailsPage } from './passenger-details';

const WITH_CHANGE = 14;

describe('The page with the passengers’ seats', () => {
  let simulator: Simulator;
  let screen: PretendedScreen;
  let cart: Cart;

  beforeEach(async () => {
    simulator = createSimulator();
    screen = new PretendedScreen();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(screen),
        { provide: PAGE_TABLE, useValue: [] },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('it'));
    await Traveller.arrive(simulator);
    const empty = TestBed.inject(Store).selectSignal(storeCart)();
    const chosen = await putTrainInCart(empty, 'MC_', ['Ada', 'Leo'], WITH_CHANGE);
    const named = chosen.with({ journeyOut: { ...chosen.journeyOut!, productElected: ProductCatalogue[0] } });
    cart = await lastValueFrom(TestBed.inject(HoldFlow).hold(named));
    TestBed.inject(Store).dispatch(UpdateCart(cart));
    TestBed.inject(SeatMapFlow).initFlow(cart);
  });

  const load = () =>
    lastValueFrom(TestBed.inject(SeatOffers).getSeatAvailabilityAllSides(cart.getJourney_bySideInterface()));
  const show = () =>
    showPage(PassengerDetailsPage, { isOutBound: true, trainSegments: cart.journeyOut!.changes.sequence });

  it('tells seats only once everybody has chosen, train by train', async () => {
    await load();
    const page = await show();
    expect(page.find('h3')).toHaveLength(2);
    const rows = () => page.find('li').map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
    expect(rows()).toEqual(Array<string[]>(2).fill(['Ada Rossi Automatico', 'Leo Rossi Automatico']).flat());

    const [first] = cart.journeyOut!.changes.sequence;
    const seats = cart.passengerWithSeatsDetail.map((passenger) => {
      const seat = findSeatOnTrain(passenger, JourneySide.Outbound, first.trainNumber)!;
      TestBed.inject(SeatMapFlow).setPassengerAssignment(passenger.passengerNumber, seat, false, 0, first.segmentKey);
      return seat;
    });
    TestBed.tick();
    const [{ compartmentDesignator: coach, unitDesignator: unit }] = seats;
    expect(rows()[0]).toBe(`Ada Rossi Carrozza ${coach} · Posto ${unit}€ 0,00`);
    expect(rows()[2]).toBe('Ada Rossi Automatico');
  });

  it('leads Home when the session is lost', async () => {
    simulator.faults.add({ at: 'GetSeatAvailability', answer: { code: 1033 } });
    await load();
    await show();
    expect(screen.messages).toEqual(['alert 1033 BOOKING HomePage']);
  });
});
