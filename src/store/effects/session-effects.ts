import { Injectable, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { concatMap, tap } from 'rxjs';
import { setCurrentBookingIdentity, setCurrentProductShopIdentity } from '~/models/booking/current-booking-identity';
import { SetIdentity } from '~/store/booking/booking-actions';
import { InvoiceUpdate } from '~/store/invoice/invoice-actions';
import { ProductShopSetIdentity } from '~/store/shop/shop-actions';

/** What any page, and any link, may begin. All at once: who starts a session finds the store complete. */
@Injectable()
export class SessionEffects {
  private readonly actions$ = inject(Actions);

  readonly setIdentity$ = createEffect(() =>
    this.actions$.pipe(
      ofType(SetIdentity),
      tap(({ payload }) => setCurrentBookingIdentity(payload)),
      concatMap(({ onCompleteActions }) => [InvoiceUpdate(), ...onCompleteActions]),
    ),
  );

  readonly setShopIdentity$ = createEffect(() =>
    this.actions$.pipe(
      ofType(ProductShopSetIdentity),
      tap(({ payload }) => setCurrentProductShopIdentity(payload)),
      concatMap(({ onCompleteActions }) => [InvoiceUpdate(), ...onCompleteActions]),
    ),
  );
}
