import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { Journey } from '~/models/api/booking-records';
import type { BookingState } from '~/models/booking/booking-state';
import { FareLockInfoReducer } from '~/models/booking/fares/fare-lock-info-reducer';

export const storeBooking = createFeatureSelector<BookingState>('booking');

export const storeIdentity = createSelector(storeBooking, ({ identity }) => identity);

export const storeRoute = createSelector(storeBooking, ({ route }) => route);
export const selectStationDep = createSelector(storeRoute, ({ dep }) => dep);
export const selectStationArr = createSelector(storeRoute, ({ arr }) => arr);
export const storeDates = createSelector(storeBooking, ({ dates }) => dates);
export const storePaxes = createSelector(storeBooking, ({ paxs }) => paxs);
export const storePromocode = createSelector(storeBooking, ({ promocode }) => promocode);

export const storeSearchReqAsked = createSelector(storeBooking, ({ searchReqAsked }) => searchReqAsked);
export const storeSearchReq = createSelector(storeBooking, ({ searchReq }) => searchReq);
export const storeSearchStatus = createSelector(storeBooking, ({ searchStatus }) => searchStatus);
export const storeSearchError = createSelector(storeBooking, ({ searchError }) => searchError);
export const storeFilter = createSelector(storeBooking, ({ searchFilter }) => searchFilter);

const storeSearchResp = createSelector(storeBooking, ({ searchResp }) => searchResp);

export const storeAvailableTrains = createSelector(storeSearchResp, (answer) => answer?.JourneyDateMarkets ?? []);
export const storeFareBasisRestrictions = createSelector(
  storeSearchResp,
  (answer) => answer?.FareBasisRestrictionRules ?? null,
);
export const storeFareLockInfoInSolutions = createSelector(storeSearchResp, (answer) =>
  FareLockInfoReducer.ReduceToJs(answer?.FareLockInfoData),
);

const NO_JOURNEYS: readonly Journey[] = [];

const createPristineSelector = (startOfSide: 'DepartureStation' | 'ArrivalStation') =>
  createSelector(storeAvailableTrains, storeSearchReq, (markets, request) => {
    const market = markets.find(({ DepartureStation }) => DepartureStation === request?.[startOfSide]);
    return market?.Journeys ?? NO_JOURNEYS;
  });

/** The answer's trains before any filter. */
export const storeOutboundPristine = createPristineSelector('DepartureStation');
export const storeInboundPristine = createPristineSelector('ArrivalStation');

export const storeHoldReq = createSelector(storeBooking, ({ holdReq }) => holdReq);
export const storeHoldResp = createSelector(storeBooking, ({ holdResp }) => holdResp);
export const storeFlowExtraRules = createSelector(storeBooking, ({ flowExtraRules }) => flowExtraRules);

export const storeCart = createSelector(storeBooking, ({ cart }) => cart);
export const storeEmployeeOffer = createSelector(storeCart, ({ employeeOffer }) => employeeOffer);
export const storeFareLockInCart = createSelector(storeCart, ({ fareLockChoice }) => fareLockChoice);
