import { Injectable, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { map, switchMap } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { CurrentProductShopIdentity } from '~/models/booking/current-booking-identity';
import { ProductSvc } from '~/services/shop/product-svc';
import { SearchProductsAvailable, SearchProductsFail, SearchProductsSuccess } from '~/store/shop/shop-actions';
import { storeProductShop } from '~/store/shop/shop-selectors';

@Injectable({ providedIn: 'root' })
export class ProductShopEffects {
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly productSvc = inject(ProductSvc);
  private readonly shop = this.store.selectSignal(storeProductShop);

  readonly searchProducts = createEffect(() =>
    this.actions$.pipe(
      ofType(SearchProductsAvailable),
      switchMap(() => {
        const subIntent = CurrentProductShopIdentity.subIntent ?? undefined;
        return this.productSvc.getProductsAvailability(this.shop().searchReq ?? {}, subIntent);
      }),
      map((answer) => (answer instanceof ErrorApi ? SearchProductsFail(answer) : SearchProductsSuccess(answer))),
    ),
  );
}
