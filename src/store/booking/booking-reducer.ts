import { createReducer, on } from '@ngrx/store';
import type { BookingState } from '~/models/booking/booking-state';
import {
  createBookingState,
  createSearchPanelData,
  NO_BACK_END_DATA,
  NO_PROMOCODE,
  SearchStatus,
} from '~/models/booking/booking-state';
import { Cart } from '~/models/booking/cart/cart';
import type { Passenger } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { CrmPromotionTracking } from '~/models/booking/payment/payment-enums';
import { SearchRequest } from '~/models/booking/search/search-request';
import * as actions from './booking-actions';

const changeCart = (state: BookingState, changes: Partial<Cart>): BookingState => ({
  ...state,
  cart: state.cart.with(changes),
});

/** Search panel and cart share one list: holds read the names from the cart. */
function replacePassenger(state: BookingState, passenger: Passenger): BookingState {
  const { passengers } = state.paxs;
  const index = passengers.findIndex(({ passengerNumber }) => passengerNumber === passenger.passengerNumber);
  if (index < 0) return state;
  const paxs = { ...state.paxs, passengers: passengers.with(index, passenger) };
  return changeCart({ ...state, paxs }, { paxs: { ...(state.cart.paxs ?? paxs), passengers: paxs.passengers } });
}

export const bookingReducer = createReducer(
  createBookingState(),

  on(actions.SetIdentity, (state, { payload: identity, maintainCart }) => ({
    ...state,
    identity,
    promocode: null,
    flowExtraRules: null,
    cart: maintainCart ? state.cart.with({ identity }) : new Cart({ identity, paxs: ONE_ADULT }),
  })),

  on(actions.UpdateRoute, (state, { payload }) => ({ ...state, route: { ...state.route, ...payload } })),
  on(actions.UpdateDates, (state, { payload }) => ({ ...state, dates: { ...state.dates, ...payload } })),
  on(actions.UpdatePaxs, (state, { payload: paxs }) => changeCart({ ...state, paxs }, { paxs })),
  on(actions.UpdatePassenger, (state, { payload }) => replacePassenger(state, payload)),
  on(actions.UpdatePromocode, (state, { payload: promocode }) => ({ ...state, promocode })),
  on(actions.UpdateEmployeeOffer, (state, { payload: employeeOffer }) => changeCart(state, { employeeOffer })),
  on(actions.ResetSearchPanelData, (state) => ({
    ...state,
    ...createSearchPanelData(),
    searchReqAsked: new SearchRequest(),
    searchReq: new SearchRequest(),
    searchResp: null,
    searchStatus: SearchStatus.None,
    searchError: null,
  })),

  on(actions.SearchTrains, (state, { payload }) => ({
    ...state,
    searchReqAsked: payload,
    searchReq: payload,
    searchResp: null,
    searchStatus: SearchStatus.Running,
    searchError: null,
  })),
  on(actions.SearchTrainsSuccess, (state, { payload: searchResp, searchReq, removePromo }) => ({
    ...state,
    searchReq,
    searchResp,
    searchStatus: SearchStatus.Answered,
    promocode: removePromo ? NO_PROMOCODE : state.promocode,
  })),
  on(actions.SearchTrainsFail, (state, { payload: searchError }) => ({
    ...state,
    searchResp: null,
    searchStatus: SearchStatus.Failed,
    searchError,
  })),
  on(actions.UpdateFilter, (state, { payload: searchFilter }) => ({ ...state, searchFilter })),

  on(actions.UpdateCart, (state, { payload }) => ({ ...state, cart: new Cart(payload) })),
  on(actions.ResetJourneyCart, (state) => changeCart(state, { journeyOut: null, journeyIn: null })),
  on(actions.UpdateFarelockChoice, (state, { payload: fareLockChoice }) => changeCart(state, { fareLockChoice })),

  on(actions.ApplyVoucherPromotionId, (state, { payload }) => changeCart(state, { crmPromoVoucherId: payload })),
  on(actions.ApplyVoucherPromotionStatus, (state, { payload }) =>
    changeCart(state, { crmPromoVoucherStatus: payload }),
  ),
  on(actions.TrackCustomerPromotion, (state, { payload }) =>
    payload === CrmPromotionTracking.View ? changeCart(state, { crmPromotionViewed: true }) : state,
  ),

  on(actions.UpsertHoldReq, (state, { payload }) => ({ ...state, holdReq: payload.toPlainObj() })),
  on(actions.UpsertHoldResp, (state, { payload: holdResp }) => ({ ...state, holdResp })),
  on(actions.UpsertFlowExtraRules, (state, { payload: flowExtraRules }) => ({ ...state, flowExtraRules })),
  on(actions.CleanSearchHoldApiData, (state) => ({ ...state, ...NO_BACK_END_DATA })),
);
