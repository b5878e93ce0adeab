import type { PaymentCategory } from '~/models/booking/payment/payment-enums';

/** A ticket that the device remembers, by what it takes to find it again. */
export interface RememberedTicket {
  pnr: string;
  name: string;
  surname: string;
}

/** What the device remembers about one customer. */
export interface CustomerPreference {
  /** As the back end gives it: a number and a text of the same digits are two customers. */
  customerId: string | number;
  /** The `FopId` of the saved payment method to offer first; -1 for none. */
  fopId: number;
  /** Null until the customer has chosen one. */
  paymentCategory: PaymentCategory | null;
  tickets: RememberedTicket[];
}
