import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { createFare, createJourney, createJourneyView } from '~/testing/booking-fixtures';
import { describeInEveryZone } from '~/testing/device-zone';
import { FareLockInfoReducer } from './fare-lock-info-reducer';

const MINUTE = 60_000;
const now = Date.UTC(2026, 5, 10, 8);

describeInEveryZone('The time that is left of a price lock', () => {
  beforeAll(() => vi.useFakeTimers({ now }));
  afterAll(() => vi.useRealTimers());

  it.each([
    [30 * 60 + 20, '30', false],
    [36 * 60 + 30, '37', false],
    [48 * 60, '48', false],
    [48 * 60 + 1, '2', true],
    [60 * 60, '3', true],
    [-90, '0', false],
  ])('%s minutes are %s', (minutes, holdUntilExposed, asDays) => {
    const HoldUntil = `/Date(${now + minutes * MINUTE}+0000)/`;
    const choice = FareLockInfoReducer.ReduceChoiceToJs({
      HoldUntil,
      FareLockID: 1,
      PriceForPax: 2,
      PriceForBooking: 4,
    });
    expect(choice).toMatchObject({ holdUntilExposed, asDays });
  });

  it("ends at Italy's time", () => {
    const HoldUntil = `/Date(${now}+0000)/`;
    const choice = FareLockInfoReducer.ReduceChoiceToJs({
      HoldUntil,
      FareLockID: 1,
      PriceForPax: 2,
      PriceForBooking: 4,
    });
    expect(choice).toMatchObject({ holdUntilDate: '10 giugno', holdUntilTime: '10:00' });
  });
});

describe('FareLockInfoReducer', () => {
  it('bears an answer without offers', () => {
    expect(FareLockInfoReducer.ReduceToJs(undefined)).toBeNull();
    expect(FareLockInfoReducer.ReduceToJs({ IdleTimeout: 1, DurationTimeout: 2 })?.choices).toEqual([]);
  });

  it('offers a lock once all journeys of a purchase are chosen, at fares that allow it', () => {
    const choose = (FareLockIsAllowed: boolean) =>
      createJourneyView(createJourney('OUT', ['RMT', 'MC_'], { ...createFare('F'), FareLockIsAllowed }));
    const cart = new Cart({
      identity: new BookingIdentity({ intent: SessionIntent.BuyTicket }),
      journeyOut: choose(true),
    });
    const isEligible = (changes: Partial<Cart>, roundTrip: boolean) =>
      FareLockInfoReducer.EligibilityRule(cart.with(changes), roundTrip);

    expect(isEligible({}, false)).toBe(true);
    expect(isEligible({}, true)).toBe(false);
    expect(isEligible({ journeyIn: choose(true) }, true)).toBe(true);
    expect(isEligible({ journeyIn: choose(false) }, true)).toBe(false);
    expect(isEligible({ identity: new BookingIdentity({ intent: SessionIntent.EditJourney }) }, false)).toBe(false);
  });
});
