import { ErrorApi } from '~/models/api/error-api';
import type { Cart } from '~/models/booking/cart/cart';
import { ChargesForPets } from '~/models/booking/charges/fee-code-lists';
import { FeeCode } from '~/models/booking/charges/fee-code';
import { Currency } from '~/models/common/currency';
import { JourneySide } from '~/models/reference/journey-enums';
import type { SeatAvailabilityInfo } from './seat-records';

/** Who may choose a seat, and when its number is told. */

const DOGS = ChargesForPets.filter((code) => code !== FeeCode.PET_KIT);

export const hasPet = (cart: Cart, side: JourneySide): boolean => cart.paxSSRInJourney(side, DOGS).length > 0;

/** Somebody has chosen a seat since the purchase or the change began. */
export const hasChosenSeats = (cart: Cart): boolean =>
  Object.values(JourneySide).some((side) => cart.countSeatChargeBySide(side, false, true) > 0);

const paysInKind = ({ identity: { currency }, employeeOffer }: Cart) =>
  currency === Currency.LoyaltyPoint || currency === Currency.Carnet || employeeOffer !== null;

/** Who travels for points, coupons or on a staff ticket can't pay for a seat: trains where some cost are closed to him. */
export function closeWhereSeatsCost(info: SeatAvailabilityInfo, cart: Cart | null): SeatAvailabilityInfo {
  if (info.error || !info.hasSeatsWithCost || !cart || !paysInKind(cart)) return info;
  const details = `accesso a segmento ${info.segment.segmentKey} map proibito -> listino con costi di assegnazione`;
  return { ...info, error: new ErrorApi({ details }) };
}

/** A ticket that keeps its train has its seats for good: who chooses no other one stays there. */
export const areSeatsBooked = (segmentKey: string, cart: Cart): boolean =>
  cart.identity.isSessionEditTicket() &&
  !cart.identity.isSessionConfirmFareLock() &&
  !cart.isJourneyOrFareEditedBySegment(segmentKey);

/**
 * Seats that the operator gave out by itself may still change: their numbers are told only once everybody has chosen, or
 * where nothing can be chosen.
 */
export function areSeatNumbersShown(
  info: Pick<SeatAvailabilityInfo, 'error'> | null,
  segmentKey: string,
  cart: Cart,
  chosen: number,
): boolean {
  if (info?.error) return true;
  const haveAllChosen = chosen === cart.passengerWithSeatsDetail.length;
  const { identity } = cart;
  return (
    areSeatsBooked(segmentKey, cart) || (haveAllChosen && (identity.isSessionBuy() || identity.isSessionEditTicket()))
  );
}
