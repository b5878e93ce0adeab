import type { Cart } from '~/models/booking/cart/cart';

/** What a payment or refund means that was refused at the very end: a ticket that was being changed is no longer valid. */
export function findRefusalKey({ identity, quotationCurrency }: Cart): string {
  if (identity.isSessionBuyTicket()) return 'PAYMENT_FAIL_AUTH_BUY';
  if (identity.isSessionCancelAndRefund()) return 'REFUND_FATAL_FAIL';
  const isBoughtWithPoints = identity.isSessionEditTicketLYPWithFee(quotationCurrency);
  return `PAYMENT_FAIL_AUTH_EDIT.${isBoughtWithPoints ? 'LYP' : 'EUR'}`;
}

/** Nobody knows yet how the payment has ended: what to look for before anything is asked again. */
export function findDoubtKey({ identity }: Cart) {
  if (identity.isSessionCancelAndRefund()) return 'REFUND_OUTCOME_UNKNOWN';
  return identity.isSessionEditOrCancel() ? 'CHANGE_OUTCOME_UNKNOWN' : 'PAYMENT_OUTCOME_UNKNOWN';
}
