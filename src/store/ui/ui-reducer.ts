import { createReducer, on } from '@ngrx/store';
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
  on(FareLockCompRemoveInProgress, (state, { payload }) => ({ ...state, fareLockCompInProgress: payload })),
  on(RefundOptCompRemoveInProgress, (state, { payload }) => ({ ...state, refundOptCompInProgress: payload })),
  on(RemoveSessionPaymentsInProgress, (state, { payload }) => ({ ...state, removeSessionPaymentsInProgress: payload })),
);
