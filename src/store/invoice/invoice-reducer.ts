import { createReducer, on } from '@ngrx/store';
import type { InvoiceProfile } from '~/models/shop/invoice-profile';
import { InvoiceUpdate, InvoiceUpdatePendingState } from './invoice-actions';

/** The invoice that the traveller wants for the session's payment. */
export interface InvoiceState {
  /** Empty while nothing is chosen. */
  readonly selected: Partial<InvoiceProfile>;
  /** Null until they were fetched. */
  readonly profiles: readonly InvoiceProfile[] | null;
  readonly profilesSyncDone: boolean;
  readonly requestAcquired: boolean;
  /** The invoice is asked for once the payment is through. */
  readonly requestPending: boolean;
  readonly input: 'byTyping' | 'byProfile';
}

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
