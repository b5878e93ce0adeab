import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { AncillarySolutions } from '~/models/booking/ancillaries/ancillary-solutions';
import { readAncillarySolutions } from '~/models/booking/ancillaries/ancillary-solutions';
import type { Cart } from '~/models/booking/cart/cart';
import type { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { getWarningsOnHold } from '~/models/booking/hold/hold-answer';
import { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import { IsEligibleForSnakeMode } from '~/models/booking/rules/eligibility';
import { Currency } from '~/models/common/currency';
import { BookingSvc } from '~/services/booking/booking-svc';
import { VyxFareUpgradeRulesSvc } from '~/services/reference/content/vyx-fare-upgrade-rules-svc';
import { VyxWebPortalsCfgSvc } from '~/services/reference/content/vyx-web-portals-cfg-svc';

/** Asks the back end what can be added to a booking before it is paid. */
@Injectable({ providedIn: 'root' })
export class AncillaryFlow {
  private readonly bookingSvc = inject(BookingSvc);
  private readonly vyxFareUpgradeRulesSvc = inject(VyxFareUpgradeRulesSvc);
  private readonly vyxWebPortalsCfgSvc = inject(VyxWebPortalsCfgSvc);

  readonly getWarningsOnHold = getWarningsOnHold;

  /** Whether this session sells anything beside the journeys before the payment. */
  arePermitted({ identity, isSessionBuyWithFareLock }: Cart): boolean {
    const isInEuro = identity.isSessionBuyTicket(Currency.Euro) || identity.isSessionEditTicket(Currency.Euro);
    return isInEuro && !isSessionBuyWithFareLock;
  }

  /**
   * Asked by a hold with passengers who have no names yet: it replaces the booking in the session, and the answer stays
   * out of the store.
   */
  getAvailableSolutions(cart: Cart, types: readonly AncillaryServiceTarget[] = []): Observable<AncillarySolutions> {
    const request = new HoldBookingRequest();
    request.composeFromState(cart, 'ancillary-check');
    const mayChangeSeats = cart.paxs && IsEligibleForSnakeMode(cart.paxs, cart.identity);
    if (mayChangeSeats && this.vyxWebPortalsCfgSvc.isSnakeModeEnabled) request.addSnakeMode();
    return this.bookingSvc
      .holdBooking(request)
      .pipe(map((answer) => readAncillarySolutions(answer, cart, this.vyxFareUpgradeRulesSvc.vyxContent ?? {}, types)));
  }
}
