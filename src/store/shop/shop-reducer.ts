import { createReducer, on } from '@ngrx/store';
import { Cart } from '~/models/booking/cart/cart';
import * as actions from './shop-actions';
import { createProductShopState } from './shop-state';

export const shopReducer = createReducer(
  createProductShopState(),

  on(actions.ProductShopSetIdentity, (state, { payload: identity, maintainCart }) => ({
    ...state,
    cart: maintainCart ? state.cart.with({ identity }) : new Cart({ identity }),
  })),
  on(actions.ProductShopUpdateRoute, (state, { payload }) => ({ ...state, route: { ...state.route, ...payload } })),
  on(actions.ProductShopUpdateCart, (state, { payload }) => ({ ...state, cart: new Cart(payload) })),

  on(actions.SearchProductsAvailable, (state, { payload }) => ({
    ...state,
    searchReq: { ...state.searchReq, ...payload },
    searchResp: null,
  })),
  on(actions.SearchProductsSuccess, actions.SearchProductsFail, (state, { payload: searchResp }) => ({
    ...state,
    searchResp,
  })),
  on(actions.ResetSearchData, (state) => ({ ...state, searchReq: null, searchResp: null })),
);
