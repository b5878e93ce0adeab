import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { lastValueFrom } from 'rxjs';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { FeeCode } from '~/models/booking/charges/fee-code';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import { findSeatOnTrain, putOnSeat } from '~/models/booking/seats/passenger-seats';
import type { SeatAvailabilityInfo } from '~/models/booking/seats/seat-records';
import { SeatAvailability } from '~/models/booking/seats/seat-vocabulary';
import { Currency } from '~/models/common/currency';
import { JourneySide } from '~/models/reference/journey-enums';
import { BookingFlow } from '~/services/booking/booking-flow';
import { BookingSvc } from '~/services/booking/booking-svc';
import { HoldFlow } from '~/services/booking/hold-flow';
import { AuthSvc } from '~/services/customer/auth-svc';
import { storeBooking } from '~/store/booking/booking-selectors';
import { putTrainInCart } from '~/testing/cart-with-train';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import { SeatMapFlow } from './seat-map-flow';
import { SeatOffers } from './seat-offers';

const WITH_CHANGE = 14;

describe('SeatMapFlow', () => {
  let simulator: Simulator;
  let flow: SeatMapFlow;
  let offers: SeatOffers;
  let cart: Cart;
  const { Outbound, Inbound } = JourneySide;

  /** Two travellers on a journey of two trains. */
  beforeEach(async () => {
    simulator = createSimulator();
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator), provideStoreWithEffects()] });
    flow = TestBed.inject(SeatMapFlow);
    offers = TestBed.inject(SeatOffers);
    await TestBed.inject(AuthSvc).setupStorage();
    await lastValueFrom(TestBed.inject(AuthSvc).login());
    const empty = TestBed.inject(Store).selectSignal(storeBooking)().cart;
    const chosen = await putTrainInCart(empty, 'MC_', ['Ada', 'Leo'], WITH_CHANGE);
    const named = chosen.with({ journeyOut: { ...chosen.journeyOut!, productElected: ProductCatalogue[0] } });
    cart = await lastValueFrom(TestBed.inject(HoldFlow).hold(named));
    flow.initFlow(cart);
  });

  const load = (from = cart) => lastValueFrom(offers.getSeatAvailabilityAllSides(from.getJourney_bySideInterface()));
  const segments = () => cart.journeyOut!.changes.sequence;
  const findFree = (info: SeatAvailabilityInfo, group: number) => {
    const coaches = info.seatsMap?.Equipment?.Compartments ?? [];
    const all = coaches.flatMap(({ CompartmentDesignator, Seats }) =>
      Seats.map((seat) => ({ ...seat, coach: CompartmentDesignator })),
    );
    return all.find(
      ({ SeatGroup, SeatAvailability: state, TravelClassCode }) =>
        SeatGroup === group && state === SeatAvailability.Open && TravelClassCode === info.travelClass,
    )!;
  };
  /** What the page does with a tap on a free seat. */
  const choose = async (position: number, passengerNumber: number, group: number) => {
    const segment = segments()[position];
    const { coach, SeatDesignator } = findFree(offers.getSeatsInfoBySegment(segment.segmentKey)!, group);
    const old = findSeatOnTrain(cart.passengerWithSeatsDetail[passengerNumber], Outbound, segment.trainNumber)!;
    const seat = { ...old, compartmentDesignator: coach, unitDesignator: SeatDesignator };
    const price = offers.getSeatPriceByPax(passengerNumber, seat, segment.segmentKey);
    await lastValueFrom(
      TestBed.inject(BookingSvc).assignSeat({
        trainNumber: seat.trainNumber,
        std: segment.STD,
        departureStation: segment.departureStation,
        arrivalStation: segment.arrivalStation,
        passengerNumber,
        seatNumber: SeatDesignator,
        compartmentId: coach,
      }),
    );
    flow.setPassengerAssignment(passengerNumber, seat, false, price, segment.segmentKey);
    cart = putOnSeat(cart, Outbound, seat);
    return seat;
  };

  it('knows each train of the journey in travel order, whichever answers first', async () => {
    const [first, second] = segments();
    simulator.faults.add({
      at: 'GetSeatAvailability',
      where: { Segment: { SegmentSellKey: first.segmentKey } },
      times: 1,
      delayMs: 30,
    });
    const { outbound, inbound } = await load();
    expect(outbound?.map(({ segment }) => segment.segmentKey)).toEqual([first.segmentKey, second.segmentKey]);
    expect(inbound).toBeNull();
    expect(outbound?.[0]).toMatchObject({ hasSeatsWithCost: true, travelClass: 'Y' });
    const names = [...outbound![0].priceListAmbient.values()].map(({ groupRuleKey }) => groupRuleKey);
    expect(names).toEqual(['Posto_Standard', 'Posto_Standard_tavolino', 'Posto_Premium', 'Premium_tavolino']);
    expect(flow.initSeatMapSession()).toEqual(outbound);
  });

  it.each([Currency.LoyaltyPoint, Currency.Carnet])('offers no train with paid seats for %s', async (currency) => {
    flow.initFlow(cart.with({ identity: new BookingIdentity({ intent: SessionIntent.BuyTicket, currency }) }));
    const { outbound } = await load();
    expect(outbound?.[0]).toMatchObject({ hasSeatsWithCost: true, error: { isServerSide: false } });
    expect(flow.initSeatMapSession()).toEqual([]);
  });

  it('leaves out a train that fails, and keeps what it knew when a later question fails', async () => {
    const [first, second] = segments();
    const where = { Segment: { SegmentSellKey: first.segmentKey } };
    simulator.faults.add({ at: 'GetSeatAvailability', where, times: 1, answer: { code: 1033 } });
    expect((await load()).outbound?.[0]).toMatchObject({ seatsMap: null, error: { code: 1033 } });
    expect(flow.initSeatMapSession().map(({ segment }) => segment)).toEqual([second]);

    const ask = () => lastValueFrom(offers.getSeatAvailabilityInfo(first, true, 'Y', true));
    const good = await ask();
    expect(offers.getSeatsInfoBySegment(first.segmentKey)).toBe(good);
    simulator.faults.add({ at: 'GetSeatAvailability', times: 1, answer: { status: 500 } });
    expect((await ask()).error).toBeDefined();
    expect(offers.getSeatsInfoBySegment(first.segmentKey)).toBe(good);
  });

  it('ends a load with the flow to which it belongs', async () => {
    const values: unknown[] = [];
    const ended = new Promise<void>((complete) =>
      offers
        .getSeatAvailabilityAllSides(cart.getJourney_bySideInterface())
        .subscribe({ next: (value) => values.push(value), complete }),
    );
    flow.initFlow(cart);
    await ended;
    expect([values, offers.infos().outbound, offers.areSeatAvailabilityCached]).toEqual([[], null, false]);
  });

  it('fails without the names of the seat groups', async () => {
    simulator.faults.add({ at: 'GetVYXContent', times: 1, answer: 'brokenDocument' });
    await expect(load()).rejects.toMatchObject({ message: 'VYX_PARSING_FAIL' });
    expect(offers.infos().outbound).toBeNull();
  });

  it('tells seat numbers once everybody has chosen, and counts each visit on its own', async () => {
    await load();
    flow.initSeatMapSession();
    const [{ segmentKey }] = segments();
    const isHidden = () => flow.getSeatMapPolicyBySegment(segmentKey, Outbound, cart).hidePreAssignedSeat;
    await choose(0, 0, 3);
    expect(isHidden()).toBe(true);
    await choose(0, 1, 2);
    expect(isHidden()).toBe(false);
    expect(flow.getAssignedDetailsFromState()).toMatchObject({ assignments: [{ paxIdx: 0 }, { paxIdx: 1 }], sum: 8 });

    flow.initSeatMapSession();
    expect(flow.getAssignedDetailsFromState().assignments).toEqual([]);
    expect(flow.getAmountTotalByState()).toBe(8);
  });

  it('finds the price of each train in the booking', async () => {
    await load();
    await choose(0, 1, 3);
    await choose(1, 1, 4);
    const paid = await lastValueFrom(TestBed.inject(BookingFlow).flow__updateCartByRemoteState(cart));
    expect(paid.amountsRecap.balanceDue - cart.amountsRecap.balanceDue).toBeCloseTo(13);
    const prices = segments().map((segment) => flow.seatsFeeDetailsInJourneyByCart(1, segment, paid).sum);
    expect(prices).toEqual([5, 8]);
    expect([Outbound, Inbound].map((side) => paid.countSeatChargeBySide(side))).toEqual([2, 0]);
  });

  it('gives up the seats that can be given up, and keeps the choice of the others', async () => {
    await load();
    const before = cart;
    await choose(0, 0, 3);
    const kept = await choose(1, 0, 3);
    const where = { Segment: { SegmentSellKey: segments()[1].segmentKey } };
    simulator.faults.add({ at: 'ClearSeatsPreferences', where, times: 1, answer: { status: 500 } });
    const partly = await lastValueFrom(flow.removeSeats(cart));
    expect(partly.amountsRecap.balanceDue - before.amountsRecap.balanceDue).toBeCloseTo(5);
    expect(flow.getAssignedDetailsFromState().assignments).toMatchObject([{ seat: kept }]);

    const free = await lastValueFrom(flow.removeSeats(partly));
    expect(free.amountsRecap.balanceDue).toBe(before.amountsRecap.balanceDue);
    expect(flow.getAssignedDetailsFromState().assignments).toEqual([]);
  });

  it('keeps the seats that come with a dog until the traveller chooses another', () => {
    const [{ segmentKey }, other] = segments();
    const { Booking } = cart.stateHelper.state!;
    const dog = { FeeCode: FeeCode.PET_KELVRA, PassengerNumber: 0, Amount: 10 };
    const Journeys = Booking.Journeys!.map((journey) => ({
      ...journey,
      Segments: journey.Segments.map((segment) => ({ ...segment, PaxSSRs: [dog] })),
    }));
    const withDog = new Cart(cart).updateByRemoteState({ Booking: { ...Booking, Journeys } }, 'update')!;
    flow.initFlow(withDog);
    expect(flow.getAssignmentMapBySegment(segmentKey)).toMatchObject([{ paxIdx: 0, asPet: true, amount: 0 }]);
    expect(flow.getAssignedDetailsFromState().assignments).toEqual([]);

    const [[seat]] = withDog.passengerWithSeatsDetail[0].seatsOut!;
    flow.setPassengerAssignment(0, seat, false, 5, segmentKey);
    expect(flow.getAssignedDetailsFromState()).toMatchObject({ assignments: [{ asPet: false }], sum: 5 });
    flow.clearSegmentAssignments('all', true);
    const moved = {
      ...findSeatOnTrain(withDog.passengerWithSeatsDetail[0], Outbound, other.trainNumber)!,
      unitDesignator: '59',
    };
    flow.updateSessionCart(putOnSeat(withDog, Outbound, moved));
    expect([segmentKey, other.segmentKey].map((key) => flow.getAssignmentMapBySegment(key))).toMatchObject([
      [],
      [{ asPet: true, seat: { unitDesignator: '59' } }],
    ]);
  });
});
