import { createReducer, on } from '@ngrx/store';
import { InvoiceUpdate, InvoiceUpdatePendingState } from './invoice-actions';
import type { InvoiceState } from './invoice-state';

const initialState: InvoiceState = {
  selected: {},
  profiles: null,
  profilesSyncDone: false,
  requestAcquired: false,
  requestPending: false,
  input: 'byTyping',
};

export const invoiceReducer = createReducer(
  initialState,
  on(InvoiceUpdate, (_, { payload }) => ({ ...initialState, ...payload })),
  on(InvoiceUpdatePendingState, (state, { payload: requestPending }) => ({ ...state, requestPending })),
);
