import { Injectable, inject } from '@angular/core';
import { of, switchMap, tap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { GetBookingAnswer, HoldBookingAnswer } from '~/models/api/booking-messages';
import type { BookingSum } from '~/models/api/booking-records';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import type { StateMode } from '~/models/booking/booking-state-helper';
import { Cart } from '~/models/booking/cart';
import type { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import { getWarningsOnHold } from '~/models/booking/hold/hold-warnings';
import { ManageSSRRequest } from '~/models/booking/hold/manage-ssr-request';
import { NavPages } from '~/models/ui/nav-pages';
import { BookingSvc } from './booking-svc';
import { StoreHelper } from './store-helper';

const replaceSummary = (answer: GetBookingAnswer, BookingSum: BookingSum): GetBookingAnswer => ({
  ...answer,
  Booking: { ...answer.Booking, BookingSum },
});

/**
 * Carries a booking session through the back end. The carts that it gives are new ones, and reach the store only when
 * the caller puts them there.
 */
@Injectable({ providedIn: 'root' })
export class BookingFlow {
  private readonly bookingSvc = inject(BookingSvc);
  private readonly storeHelper = inject(StoreHelper);

  /**
   * Holds the booking, on a route to an island with the boat, and rebuilds the cart from it. With `skipSync` the cart
   * is left to the caller, who gets the back end's last answer.
   */
  holdAndSyncCart(
    request: HoldBookingRequest,
    cart: Cart,
    skipSync?: false,
    skipSeaConnection?: boolean,
  ): Observable<Cart>;
  holdAndSyncCart(
    request: HoldBookingRequest,
    cart: Cart,
    skipSync: true,
    skipSeaConnection?: boolean,
  ): Observable<HoldBookingAnswer>;
  holdAndSyncCart(
    request: HoldBookingRequest,
    cart: Cart,
    skipSync = false,
    skipSeaConnection = false,
  ): Observable<Cart | HoldBookingAnswer> {
    return this.bookingSvc.holdBooking(request).pipe(
      tap((answer) => this.storeHelper.upsertHoldBookingData(request, answer)),
      switchMap((answer) => (skipSeaConnection ? of(answer) : this.sellSeaConnection(cart, answer))),
      switchMap((answer) => (skipSync ? of(answer) : this.syncAfterHold(cart, answer))),
    );
  }

  flow_getSummaryNodeFromHoldOrManageSSR({ BookingSummary, Booking }: HoldBookingAnswer): BookingSum | null {
    return (BookingSummary ?? Booking)?.BookingSum ?? null;
  }

  /**
   * A copy of the cart with the booking that the session holds. A summary replaces the booking's own. When the two
   * don't belong together, the traveller begins anew on the home page, and the stream fails.
   */
  flow__updateCartByRemoteState(
    cart: Cart,
    mode: StateMode = 'update',
    summary: BookingSum | null = null,
  ): Observable<Cart> {
    return this.bookingSvc.getBookingFromState().pipe(
      switchMap((answer) => {
        const rebuilt = summary
          ? new Cart(cart).updateByRemoteState(replaceSummary(answer, summary), 'update')
          : new Cart(cart).updateByRemoteState(answer, mode);
        if (rebuilt) return of(rebuilt);
        this.storeHelper.resetBookingState(NavPages.HOME);
        return throwError(() => new ErrorApi({ message: 'The booking in the session is not the one in the cart' }));
      }),
    );
  }

  private sellSeaConnection(cart: Cart, held: HoldBookingAnswer): Observable<HoldBookingAnswer> {
    const { identity, seaConnectionInfo } = cart;
    if (!seaConnectionInfo || !identity.isSessionBuyTicket()) return of(held);
    const request = new ManageSSRRequest();
    const { Passengers, Journeys } = held.Booking ?? {};
    request.compose(seaConnectionInfo.ssrToSell, cart, Passengers?.length ?? 0, Journeys ?? []);
    return request.Segments.length > 0 ? this.bookingSvc.manageSSR(request) : of(held);
  }

  private syncAfterHold(cart: Cart, answer: HoldBookingAnswer): Observable<Cart> {
    const { identity } = cart;
    const isEdit = identity.isSessionEditJourney() || identity.isSessionEditPaxs();
    const summary = identity.isSessionBuy() ? this.flow_getSummaryNodeFromHoldOrManageSSR(answer) : null;
    const hasLostBoat = isEdit && cart.isSessionWithSeaConnection && getWarningsOnHold(answer) !== '';
    if (hasLostBoat || (identity.isSessionBuy() && !summary)) {
      return throwError(() => new ErrorApi({ code: ErrorCode.UnableToReassignSSRBoat, isServerSide: true }));
    }
    return this.flow__updateCartByRemoteState(cart, 'update', summary);
  }
}
