import type { BookingPayment } from '~/models/api/booking-records';
import { BookingPaymentStatus, PaymentCategory, PaymentCode } from '~/models/booking/payment/payment-enums';
import { CommonHelper } from '~/models/common/common-helper';
import { PaymentsCategoryRuleForTicket } from './payment-categories';

/** Which payments of a ticket go back, in which order and to which method. */

export interface PaymentRefundState {
  readonly payment: BookingPayment;
  /** What was given back, and what is left to give back. */
  readonly refundedTot: number;
  readonly refundable: number;
}

const refundableGroups = PaymentsCategoryRuleForTicket.grouped
  .filter(({ refundPriority }) => refundPriority > -1)
  .sort((a, b) => a.refundPriority - b.refundPriority);

const isOneOf = (codes: readonly PaymentCode[], { PaymentMethodCode }: BookingPayment) =>
  codes.some((code) => code === PaymentMethodCode);

/** A card gets its own money back; anything else goes to the methods of the categories that take its refunds. */
export function GetRefundMethodsForPayment(methodCode: string, isLogged: boolean): PaymentCode[] {
  const { logged, guest, groupByMethod, groupByKey } = PaymentsCategoryRuleForTicket;
  const category = groupByMethod(methodCode)?.key;
  const rule = (isLogged ? logged : guest).find(({ key }) => key === category);
  return (rule?.refundBy ?? []).flatMap((key) =>
    (groupByKey(key)?.codes ?? []).filter((code) => key !== PaymentCategory.CreditCard || code === methodCode),
  );
}

/** Refunds count in any status: one that was refused would otherwise be tried for ever. */
export function GetPaymentsRefundedStatus(entries: readonly BookingPayment[]): PaymentRefundState[] {
  const refunds = entries.filter(({ QuotedAmount }) => QuotedAmount < 0);
  return entries
    .filter(
      ({ QuotedAmount, BookingPaymentStatus: status }) => QuotedAmount > 0 && status === BookingPaymentStatus.Approved,
    )
    .map((payment) => {
      const refunded = refunds
        .filter(({ ParentPaymentId }) => ParentPaymentId === payment.PaymentID)
        .reduce((sum, { QuotedAmount }) => sum - QuotedAmount, 0);
      const refundedTot = CommonHelper.RoundFloats(refunded);
      return { payment, refundedTot, refundable: CommonHelper.RoundFloats(payment.QuotedAmount - refundedTot) };
    });
}

/** In the order in which they are refunded. */
export function GetPaymentsRefundable(entries: readonly BookingPayment[]): BookingPayment[] {
  const payments = GetPaymentsRefundedStatus(entries)
    .filter(({ refundable }) => refundable > 0)
    .map(({ payment }) => payment);
  return refundableGroups.flatMap(({ codes }) => payments.filter((payment) => isOneOf(codes, payment)));
}

/** The methods of payments that can't be refunded. */
export function FindPaymentMethodsUnknown(entries: readonly BookingPayment[]): string[] {
  return entries
    .filter((entry) => entry.QuotedAmount > 0 && !refundableGroups.some(({ codes }) => isOneOf(codes, entry)))
    .map(({ PaymentMethodCode }) => PaymentMethodCode);
}

const PLAIN_CODES: Partial<Record<PaymentCode, PaymentCode>> = {
  [PaymentCode.Visa3ds]: PaymentCode.Visa,
  [PaymentCode.PostePay]: PaymentCode.Visa,
  [PaymentCode.Mastercard3ds]: PaymentCode.Mastercard,
};
const SECURE_CODES: Partial<Record<PaymentCode, PaymentCode>> = {
  [PaymentCode.Visa]: PaymentCode.Visa3ds,
  [PaymentCode.PostePay]: PaymentCode.Visa3ds,
  [PaymentCode.Mastercard]: PaymentCode.Mastercard3ds,
};

/** The code of a card with or without 3-D Secure. Any other mode leaves it as it is. */
export function NormalizePaymentCode3DS(code: PaymentCode, mode: '3DS' | 'NO_3DS' | 'MAINTAIN_ORIGINAL'): PaymentCode {
  if (mode === 'MAINTAIN_ORIGINAL') return code;
  return (mode === '3DS' ? SECURE_CODES : PLAIN_CODES)[code] ?? code;
}
