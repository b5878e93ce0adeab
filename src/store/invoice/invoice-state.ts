import type { InvoiceProfile } from '~/models/shop/invoice-profile';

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
