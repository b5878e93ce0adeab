import { createReducer, on } from '@ngrx/store';
import {
  RemoveFarelockFromCart,
  RemovePaymentsFromSession,
  RemoveRefundOptFromCart,
} from '~/store/booking/booking-actions';
import {
  FareLockCompRemoveInProgress,
  RefundOptCompRemoveInProgress,
  RemoveSessionPaymentsInProgress,
} from './ui-actions';

export interface UiState {
  readonly fareLockCompInProgress: boolean;
  readonly refundOptCompInProgress: boolean;
  readonly removeSessionPaymentsInProgress: boolean;
}

const initialState: UiState = {
  fareLockCompInProgress: false,
  refundOptCompInProgress: false,
  removeSessionPaymentsInProgress: false,
};

export const uiReducer = createReducer(
  initialState,
  // From the tap on, also while an earlier removal still runs.
  on(RemoveFarelockFromCart, (state, { postHold }) => (postHold ? { ...state, fareLockCompInProgress: true } : state)),
  on(RemoveRefundOptFromCart, (state) => ({ ...state, refundOptCompInProgress: true })),
  on(RemovePaymentsFromSession, (state) => ({ ...state, removeSessionPaymentsInProgress: true })),
  on(FareLockCompRemoveInProgress, (state, { payload }) => ({ ...state, fareLockCompInProgress: payload })),
  on(RefundOptCompRemoveInProgress, (state, { payload }) => ({ ...state, refundOptCompInProgress: payload })),
  on(RemoveSessionPaymentsInProgress, (state, { payload }) => ({ ...state, removeSessionPaymentsInProgress: payload })),
);
