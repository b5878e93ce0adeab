import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { AncillarySolutions } from '~/models/booking/ancillaries/ancillary-solutions';
import { readAncillarySolutions } from '~/models/booking/ancillaries/ancillary-solutions';
import type { Cart } from '~/models/booking/cart/cart';
import type { AncillaryServiceTarget } from '~/models/booking/hold/ancillary-edits';
import { getWarningsOnHold } from '~/models/booking/hold/hold-answer';
import { Currency } from '~/models/common/currency';
import { HoldFlow } from '~/services/booking/hold-flow';
import { VyxFareUpgradeRulesSvc } from '~/services/reference/content/vyx-fare-upgrade-rules-svc';

/** Asks the back end what can be added to a booking before it is paid. */
@Injectable({ providedIn: 'root' })
export class AncillaryFlow {
  private readonly holdFlow = inject(HoldFlow);
  private readonly vyxFareUpgradeRulesSvc = inject(VyxFareUpgradeRulesSvc);

  readonly getWarningsOnHold = getWarningsOnHold;

  /** Whether this session sells anything beside the journeys before the payment. */
  arePermitted({ identity, isSessionBuyWithFareLock }: Cart): boolean {
    const isInEuro = identity.isSessionBuyTicket(Currency.Euro) || identity.isSessionEditTicket(Currency.Euro);
    return isInEuro && !isSessionBuyWithFareLock;
  }

  /** Asked by a hold: it replaces the booking in the session, and the answer stays out of the store. */
  getAvailableSolutions(cart: Cart, types: readonly AncillaryServiceTarget[] = []): Observable<AncillarySolutions> {
    return this.holdFlow
      .holdForCheck(cart)
      .pipe(map((answer) => readAncillarySolutions(answer, cart, this.vyxFareUpgradeRulesSvc.vyxContent ?? {}, types)));
  }
}
