import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { defer, switchMap, tap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ManageLoungeAnswer, ManageUpgradeAnswer } from '~/models/api/booking-messages';
import { ErrorApi } from '~/models/api/error-api';
import type { Cart } from '~/models/booking/cart/cart';
import { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import { BOOKING_GONE } from '~/models/booking/payment/lost-answers';
import { ManageLoungeRequest } from '~/models/ticket/manage-lounge-request';
import { ManageUpgradeRequest } from '~/models/ticket/manage-upgrade-request';
import { AppEvent } from '~/models/ui/app-event';
import { EventsMng } from '~/services/ui/events-mng';
import { storeBooking } from '~/store/booking/booking-selectors';
import { BookingFlow } from '~/services/booking/booking-flow';
import { BookingSvc } from '~/services/booking/booking-svc';
import { HoldFlow } from '~/services/booking/hold-flow';

/** Has the back end offer once more what the session was about to pay. What was paid in the session is dropped. */
@Injectable({ providedIn: 'root' })
export class RenewedOffer {
  private readonly bookingFlow = inject(BookingFlow);
  private readonly holdFlow = inject(HoldFlow);
  private readonly bookingSvc = inject(BookingSvc);
  private readonly eventsMng = inject(EventsMng);
  private readonly booking = inject(Store).selectSignal(storeBooking);

  renew(cart: Cart): Observable<Cart> {
    return defer(() => {
      const { upgradeData, loungeData } = cart.identity.assetParams ?? {};
      if (upgradeData) {
        const request = new ManageUpgradeRequest();
        request.compose(upgradeData);
        return this.readOffer(cart, this.bookingSvc.manageUpgrade(request));
      }
      if (loungeData) {
        const request = new ManageLoungeRequest();
        request.compose(loungeData);
        return this.readOffer(cart, this.bookingSvc.manageLounge(request));
      }
      const { holdReq } = this.booking();
      return holdReq ? this.holdAgain(new HoldBookingRequest(holdReq), cart) : this.fail();
    });
  }

  private holdAgain(request: HoldBookingRequest, cart: Cart): Observable<Cart> {
    // The traveller may have begun something else meanwhile.
    const isOwn = () => cart.identity === this.booking().cart.identity;
    return this.holdFlow
      .holdAgain(request, cart)
      .pipe(tap(() => isOwn() && this.eventsMng.publish(AppEvent.PaymentInSessionRemoved)));
  }

  /** The cart shows the price of the first offer. */
  private readOffer(cart: Cart, offer: Observable<ManageUpgradeAnswer | ManageLoungeAnswer>): Observable<Cart> {
    const { upgradeData, loungeData } = cart.identity.assetParams ?? {};
    const price = (upgradeData ?? loungeData)?.bookingSum?.balanceDue;
    return offer.pipe(
      switchMap(({ Booking }) =>
        Booking?.BookingSum.BalanceDue === price ? this.bookingFlow.readCartToPay(cart) : this.fail(),
      ),
    );
  }

  private fail(): Observable<never> {
    return throwError(() => new ErrorApi({ code: BOOKING_GONE, message: 'The offer no longer stands' }));
  }
}
