import type { ErrorApi } from '~/models/api/error-api';
import { Cart } from '~/models/booking/cart/cart';
import type { Route } from '~/models/booking/search/route';
import type { City, Station } from '~/models/reference/station';
import type { ProductsAvailabilityAnswer, ProductsSearch } from '~/models/shop/products-search';

export type ShopRoute = Route<City | Station>;

export interface ProductShopState {
  readonly route: ShopRoute;
  readonly searchReq: Partial<ProductsSearch> | null;
  readonly searchResp: ProductsAvailabilityAnswer | ErrorApi | null;
  readonly cart: Cart;
}

export const createProductShopState = (): ProductShopState => ({
  route: { dep: null, arr: null },
  searchReq: null,
  searchResp: null,
  cart: new Cart(),
});
