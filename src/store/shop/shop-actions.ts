import type { Action } from '@ngrx/store';
import { createAction } from '@ngrx/store';
import type { ErrorApi } from '~/models/api/error-api';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { Cart } from '~/models/booking/cart/cart';
import type { ProductsAvailabilityAnswer, ProductsSearch } from '~/models/shop/products-search';
import type { ShopRoute } from './shop-state';

export const ProductShopSetIdentity = createAction(
  '[ProductShop] Set identity',
  (payload: BookingIdentity, maintainCart?: boolean, onCompleteActions: readonly Action[] = []) => ({
    payload,
    maintainCart,
    onCompleteActions,
  }),
);

export const ProductShopUpdateRoute = createAction('[ProductShop] Update route', (payload: Partial<ShopRoute>) => ({
  payload,
}));

export const ProductShopUpdateCart = createAction('[ProductShop] Update cart', (payload: Cart) => ({ payload }));

/** Fields that are left out are those of the search before. */
export const SearchProductsAvailable = createAction(
  '[ProductShop] Recupero prodotti disponibili',
  (payload: Partial<ProductsSearch> | null = null) => ({ payload }),
);

export const SearchProductsSuccess = createAction(
  '[ProductShop] Recupero prodotti - SUCCESS',
  (payload: ProductsAvailabilityAnswer) => ({ payload }),
);

export const SearchProductsFail = createAction('[ProductShop] Recupero prodotti - FAIL', (payload: ErrorApi) => ({
  payload,
}));

export const ResetSearchData = createAction('[ProductShop] Reset dei dati di ricerca (Req/Resp)');
