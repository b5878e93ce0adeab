import type { Action } from '@ngrx/store';
import { createAction } from '@ngrx/store';
import type { GetAvailableTrainsAnswer, HoldBookingAnswer } from '~/models/api/booking-messages';
import type { ErrorApi } from '~/models/api/error-api';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { Cart } from '~/models/booking/cart/cart';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import type { FlowExtraRules } from '~/models/booking/hold/flow-extra-rules';
import type { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import type { JourneyPaxs, Passenger } from '~/models/booking/passengers/passengers';
import type { CrmPromotionTracking } from '~/models/booking/payment/payment-enums';
import type { Promocode, Route, SearchDates } from '~/models/booking/search/route';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import { SearchRequest } from '~/models/booking/search/search-request';
import type { EmployeeOffer } from '~/models/customer/agent';

/** `onCompleteActions` are dispatched by the effect that handles the action, once all reducers have run. */

export const SetIdentity = createAction(
  '[Booking] Set identity',
  (payload: BookingIdentity, maintainCart?: boolean, onCompleteActions: readonly Action[] = []) => ({
    payload,
    maintainCart,
    onCompleteActions,
  }),
);

// The search panel. Fields that a part of a record leaves out keep their values.

export const UpdateRoute = createAction('[Booking] Update route', (payload: Partial<Route>) => ({ payload }));

export const UpdateDates = createAction('[Booking] Update dates', (payload: Partial<SearchDates>) => ({ payload }));

export const UpdatePaxs = createAction('[Booking] Update JourneyPaxs', (payload: JourneyPaxs) => ({ payload }));

export const UpdatePassenger = createAction('[Booking] Update specifica entità Passenger', (payload: Passenger) => ({
  payload,
}));

export const UpdatePromocode = createAction('[Booking] Update promocode', (payload: Promocode | null) => ({ payload }));

export const UpdateEmployeeOffer = createAction('[Booking] Update employee offer', (payload: EmployeeOffer | null) => ({
  payload,
}));

export const ResetSearchPanelData = createAction('[Booking] Reset Search panel data');

// The search for trains

/**
 * With `onFailDelegate`, whoever searches deals with a failure, which `storeSearchError` then tells;
 * otherwise the traveller sees the usual alert.
 */
export const SearchTrains = createAction(
  '[Booking] Search trains',
  (payload: SearchRequest = new SearchRequest(), cleanSession?: boolean, onFailDelegate?: boolean) => ({
    payload,
    cleanSession,
    onFailDelegate,
  }),
);

/** `searchReq` is the request as the client completed and sent it. */
export const SearchTrainsSuccess = createAction(
  '[Booking] Search trains - SUCCESS',
  (payload: GetAvailableTrainsAnswer, removePromo: boolean, searchReq: SearchRequest) => ({
    payload,
    removePromo,
    searchReq,
  }),
);

export const SearchTrainsFail = createAction(
  '[Booking] Search trains - FAIL',
  (payload: ErrorApi, failDelegate?: boolean) => ({ payload, failDelegate }),
);

export const UpdateFilter = createAction('[Booking] Update filter', (payload: SearchFilter) => ({ payload }));

// The cart

export const UpdateCart = createAction('[Booking] Update cart', (payload: Cart) => ({ payload }));

export const ResetJourneyCart = createAction('[Booking] Reset journeys in cart');

export const UpdateFarelockChoice = createAction(
  '[Booking] Update info su modalità BloccaPrezzo',
  (payload: FareLockChoice | null) => ({ payload }),
);

export const RemoveFarelockFromCart = createAction(
  '[Booking] Richiesta di rimozione BloccaPrezzo',
  (postHold?: boolean) => ({ postHold }),
);

export const RemoveRefundOptFromCart = createAction(
  '[Booking] Richiesta di rimozione Opz.Rimborso',
  (postHold?: boolean) => ({ postHold }),
);

export const RemovePaymentsFromSession = createAction('[Booking] Rimozione Pagamenti da sessione corrente');

// Promotions made for the customer

export const ApplyVoucherPromotionId = createAction(
  '[Booking] Update id promo CRM - Voucher',
  (payload: string | null) => ({ payload }),
);

export const ApplyVoucherPromotionStatus = createAction(
  '[Booking] Update status promo CRM - Voucher',
  (payload: string) => ({ payload }),
);

/** The time in milliseconds since 1970; without it, now. */
export const TrackCustomerPromotion = createAction(
  '[Booking] Track promo CRM',
  (payload: CrmPromotionTracking, trackingTime?: number) => ({ payload, trackingTime }),
);

// What was held on the back end

export const UpsertHoldReq = createAction('[Booking] Upsert HoldBooking request', (payload: HoldBookingRequest) => ({
  payload,
}));

export const UpsertHoldResp = createAction('[Booking] Upsert HoldBooking response', (payload: HoldBookingAnswer) => ({
  payload,
}));

export const UpsertFlowExtraRules = createAction(
  '[Booking] Upsert ExtraInfo entity (pre-hold)',
  (payload: FlowExtraRules) => ({ payload }),
);

export const CleanSearchHoldApiData = createAction('[Booking] Clear api data search/hold/FlowRules');
