import type { BookingPayment } from '~/models/api/booking-records';
import { BookingPaymentStatus, PaymentCode } from '~/models/booking/payment/payment-enums';
import { CommonHelper } from '~/models/common/common-helper';

export interface PaymentStatusRecap {
  readonly payments: Readonly<Record<'authorized' | 'pending' | 'failed', readonly BookingPayment[]>>;
  readonly refunds: Readonly<Record<'authorized' | 'failed', readonly BookingPayment[]>>;
}

export interface AdjustmentsRecap {
  readonly payments: readonly BookingPayment[];
  readonly total: number;
  readonly pending: readonly BookingPayment[];
  readonly pendingTotal: number;
}

const { Pending, Approved, Declined } = BookingPaymentStatus;

const isApproved = ({ BookingPaymentStatus }: BookingPayment) => BookingPaymentStatus === Approved;

const sumUp = (payments: readonly BookingPayment[]) =>
  CommonHelper.RoundFloats(payments.reduce((sum, { QuotedAmount }) => sum + QuotedAmount, 0));

/** Payments have positive amounts, refunds negative ones. A refund that is still pending counts as failed. */
export function parsePaymentStatus(entries: readonly BookingPayment[]): PaymentStatusRecap {
  const payments = entries.filter(({ QuotedAmount }) => QuotedAmount > 0);
  const [authorized, failed] = CommonHelper.SplitArrays(
    entries.filter(({ QuotedAmount }) => QuotedAmount < 0),
    isApproved,
  );
  return {
    payments: {
      authorized: payments.filter(isApproved),
      pending: payments.filter(({ BookingPaymentStatus }) => BookingPaymentStatus <= Pending),
      failed: payments.filter(({ BookingPaymentStatus }) => BookingPaymentStatus >= Declined),
    },
    refunds: { authorized, failed },
  };
}

/** What was left of vouchers and is never refunded, as positive amounts. */
export function parseAdjustmentsPayments(entries: readonly BookingPayment[]): AdjustmentsRecap {
  const payments = entries
    .filter(({ PaymentMethodCode }) => PaymentMethodCode === PaymentCode.Voucher_ADJ)
    .map((payment) => ({ ...payment, QuotedAmount: Math.abs(payment.QuotedAmount) }));
  const pending = payments.filter(({ BookingPaymentStatus }) => BookingPaymentStatus === Pending);
  return { payments, total: sumUp(payments), pending, pendingTotal: sumUp(pending) };
}
