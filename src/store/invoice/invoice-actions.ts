import { createAction } from '@ngrx/store';
import type { InvoiceState } from './invoice-state';

/** Fields that are left out take their first values again. */
export const InvoiceUpdate = createAction(
  '[invoice] Update dello stato di fatturazione',
  (payload: Partial<InvoiceState> = {}) => ({ payload }),
);

export const InvoiceUpdatePendingState = createAction(
  '[invoice] Update dello stato di pending',
  (payload: boolean) => ({ payload }),
);
