import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { UiState } from './ui-reducer';

const storeUi = createFeatureSelector<UiState>('ui');

export const storeFareLockCompInProgress = createSelector(storeUi, (state) => state.fareLockCompInProgress);
export const storeRefundOptCompInProgress = createSelector(storeUi, (state) => state.refundOptCompInProgress);
export const storeRemoveSessionPaymentsInProgress = createSelector(
  storeUi,
  (state) => state.removeSessionPaymentsInProgress,
);
