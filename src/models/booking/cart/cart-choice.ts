import type { EmployeeOffer } from '~/models/customer/agent';
import { JourneySide } from '~/models/reference/journey-enums';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import type { Cart } from './cart';
import type { JourneyView } from '~/models/booking/journeys/side-view';

/** Puts trains into a cart and takes them out again. The back end has to hold the booking anew. */

interface Choice {
  readonly journey: JourneyView;
  /** The staff offer by which the outbound fare is sold. */
  readonly employeeOffer: EmployeeOffer | null;
  readonly boat: SeaConnectionInfo | null;
}

function change(cart: Cart, changes: Partial<Cart>): Cart {
  // A lock was offered for the price of other trains.
  const changed = cart.with({ ...changes, fareLockChoice: null });
  changed.invalidateState();
  return changed;
}

/** In a purchase, the way back was chosen to go with the outbound train that is replaced. */
export function chooseJourney(cart: Cart, side: JourneySide, { journey, employeeOffer, boat }: Choice): Cart {
  const seaConnectionInfo = boat;
  if (side === JourneySide.Inbound) return change(cart, { journeyIn: journey, seaConnectionInfo });
  const journeyIn = cart.identity.isSessionBuy() ? null : cart.journeyIn;
  return change(cart, { journeyOut: journey, journeyIn, employeeOffer, seaConnectionInfo });
}

/**
 * The cart before a train was chosen on the side. A ticket that is changed keeps the journeys with which it came, and a
 * purchase the staff offer for which it searches.
 */
export function forgetJourney(cart: Cart, side: JourneySide, cartAtStart: Cart): Cart {
  const { journeyOut, journeyIn, employeeOffer } = cartAtStart;
  if (!cart.identity.isSessionBuy()) {
    return change(cart, { journeyOut, journeyIn, employeeOffer });
  }
  if (side === JourneySide.Inbound) return change(cart, { journeyIn: null });
  return change(cart, { journeyOut: null, journeyIn: null, employeeOffer });
}
