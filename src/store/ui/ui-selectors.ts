import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { UiState } from './ui-reducer';

const storeUi = createFeatureSelector<UiState>('ui');

export const storeFareLockCompInProgress = createSelector(storeUi, (state) => state.fareLockCompInProgress);
export const storeRefundOptCompInProgress = createSelector(storeUi, (state) => state.refundOptCompInProgress);
export const storeRemoveSessionPaymentsInProgress = createSelector(
  storeUi,
  (state) => state.removeSessionPaymentsInProgress,
);

/** Something is being taken out of the booking that is held: nothing can be paid before it is gone. */
export const storeBookingIsChanging = createSelector(
  storeFareLockCompInProgress,
  storeRefundOptCompInProgress,
  storeRemoveSessionPaymentsInProgress,
  (...changes) => changes.includes(true),
);
