import type { Observable } from 'rxjs';
import type { AcsResponse, GetBookingAnswer } from '~/models/api/booking-messages';
import type { ErrorApi } from '~/models/api/error-api';
import type { Cart } from '~/models/booking/cart/cart';
import type { PaymentStatusRecap } from '~/models/booking/charges/payments-recap';
import type { BalanceStatus } from '~/models/booking/payment/balance-status';

/** Opens the pages of card issuers and PayPal over the app. */
export interface PaymentBrowser {
  /** Emits once the issuer has answered, fails when the traveller leaves. */
  showFor3DS(formHtml: string): Observable<unknown>;
  retrieveAcsResponse(): Promise<Partial<AcsResponse>>;
  /** Emits the way back from PayPal; ends without it when the traveller closes the page. */
  showForPaypal(url: string): Observable<{ readonly url: string }>;
  closeBrowser(): void;
}

/** What has become of one tap on the button that pays. The cart is the one to go on with. */
export type PaymentOutcome =
  /** The ticket is the traveller's, also when it could not be read. */
  | {
      readonly result: 'finished';
      readonly cart: Cart;
      readonly pnr: string;
      readonly booking: GetBookingAnswer | null;
      /** The number of the customer who has paid; null for a guest. */
      readonly payer: string | null;
    }
  /** Something is still to be paid or given back, or the booking costs something else than the cart has shown. */
  | { readonly result: 'open'; readonly cart: Cart; readonly status: BalanceStatus }
  /** Refused at the very end: no money was taken. */
  | { readonly result: 'notAuthorized'; readonly cart: Cart; readonly payments: PaymentStatusRecap }
  /** The traveller has not agreed on the issuer's or PayPal's page. */
  | { readonly result: 'interrupted'; readonly cart: Cart }
  /** The error's `contextData` is the request that failed. */
  | { readonly result: 'failed'; readonly cart: Cart; readonly error: ErrorApi }
  /** Nobody could say whether the booking was finished. The traveller looks for the ticket before paying again. */
  | { readonly result: 'unknown'; readonly cart: Cart; readonly error: ErrorApi };

export type FinishedBooking = Extract<PaymentOutcome, { readonly result: 'finished' }>;
