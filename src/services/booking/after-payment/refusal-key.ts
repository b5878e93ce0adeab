import type { Cart } from '~/models/booking/cart/cart';

/** What a payment means that was refused at the very end: a ticket that was being changed is no longer valid. */
export function findRefusalKey({ identity, quotationCurrency }: Cart): string {
  if (identity.isSessionBuyTicket()) return 'PAYMENT_FAIL_AUTH_BUY';
  const isBoughtWithPoints = identity.isSessionEditTicketLYPWithFee(quotationCurrency);
  return `PAYMENT_FAIL_AUTH_EDIT.${isBoughtWithPoints ? 'LYP' : 'EUR'}`;
}
