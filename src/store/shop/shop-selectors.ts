import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { ProductShopState } from './shop-state';

export const storeProductShop = createFeatureSelector<ProductShopState>('productShop');

export const storeProductShopRoute = createSelector(storeProductShop, ({ route }) => route);
/** The products, or the error that came instead. */
export const storeProductShopSearchResp = createSelector(storeProductShop, ({ searchResp }) => searchResp);
export const storeProductShopCart = createSelector(storeProductShop, ({ cart }) => cart);
