import type { Booking, Journey, ServiceCharge } from '~/models/api/booking-records';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { BookingIdentity as Identity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import type { ItineraryStop, JourneyView } from '~/models/booking/journeys/side-view';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { Currency } from '~/models/common/currency';
import { StationClass } from '~/models/reference/station';
import {
  atItalyTime,
  createBooking,
  createFare,
  createFee,
  createJourney,
  createJourneyView,
} from './booking-fixtures';

/** Carts whose booking the operator holds, as the payment page gets them. */

const NAMES: Record<string, string> = { RMT: 'Roma Termini', MC_: 'Milano Centrale', CRT: 'Cortina d’Ampezzo' };

/** With the last ride by bus when it goes to Cortina. */
export function createNamedView(journey: Journey, changes: Partial<JourneyView> = {}): JourneyView {
  const view = createJourneyView(journey);
  const named = ({ code, stationClass }: ItineraryStop['station']) => ({
    code,
    stationClass,
    name: NAMES[code] ?? code,
  });
  const sequence = view.changes.sequence.map((ride) =>
    ride.arrivalStation === 'CRT' ? { ...ride, stationClass: StationClass.BUS } : ride,
  );
  return {
    ...view,
    dep: named(view.dep),
    arr: named(view.arr),
    depTime: new Date(2026, 5, 12, 8, 10),
    arrTime: new Date(2026, 5, 12, 11, 18),
    productElected: { name: 'Kelvra' } as JourneyView['productElected'],
    changes: { ...view.changes, sequence },
    ...changes,
  };
}

export const promotedFare = createFare('F', { prices: { ADT: 62.35, CHD: 40 }, promotionDiscount: 5 });
export const outboundJourney = createJourney('OUT', ['RMT', 'MC_'], promotedFare);
export const busJourney = createJourney('IN', ['MC_', 'VMS', 'CRT'], createFare('B', { prices: { ADT: 1049.9 } }));

interface HeldCart {
  readonly identity?: Partial<BookingIdentity>;
  readonly cart?: Partial<Cart>;
  readonly booking?: Partial<Booking>;
  readonly journeys?: readonly Journey[];
  readonly charges?: ServiceCharge[];
}

/** An adult and a child from Rome to Milan, in euro. */
export function createHeldCart({ identity, cart, booking, journeys = [outboundJourney], charges = [] }: HeldCart = {}) {
  const [out, back] = journeys;
  const held = new Cart({
    identity: new Identity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro, ...identity }),
    paxs: { ...ONE_ADULT, child: 1 },
    journeyOut: createNamedView(out),
    journeyIn: back ? createNamedView(back) : null,
    ...cart,
  });
  const fee = createFee('RMTMC_', atItalyTime('2026-06-02 10:00'), ...charges);
  const sum = { BookingSum: { TotalCost: 189.7, BalanceDue: 189.7 }, ...booking };
  return held.updateByRemoteState({ Booking: createBooking([...journeys], sum, [[fee]]) }, 'update') ?? held;
}

export const loungeCharge = {
  ChargeType: ChargeType.ServiceCharge,
  ChargeCode: FeeCode.LOUNGE_ROMA_TERMINI,
  Amount: 75,
};
