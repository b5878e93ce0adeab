import type { BookingPayment } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import type { Cart } from '~/models/booking/cart/cart';
import { PaymentCategory, PaymentCode, PaymentType } from './payment-enums';
import { PaymentsCategoryRuleForTicket } from '~/models/booking/rules/payment-categories';
import { GetPaymentsRefundable, GetRefundMethodsForPayment } from '~/models/booking/rules/refunds';
import { CommonHelper } from '~/models/common/common-helper';
import { PaymentModel } from './payment-model';

export interface RefundTerms {
  readonly isLogged: boolean;
  /** Card issuers take money back only for so long after the purchase. */
  readonly areCardsRefunded: boolean;
}

const inKind = (code: PaymentCode, ctg: PaymentCategory) =>
  new PaymentModel({ paymentMethod: { type: PaymentType.PrePaid, code, ctg } });

/** The payment that the session itself decides on; otherwise the traveller chooses one, unless nothing is to be done. */
export function findSessionPayment(
  cart: Cart,
  terms: RefundTerms,
): PaymentModel | 'travellerChooses' | 'nothingDue' | 'notRefundable' {
  const { identity, amountsRecap } = cart;
  if (cart.isSessionWithRefund) return refundNextPayment(cart, terms) ?? 'notRefundable';
  if (identity.isSessionBuyWithLYP() || identity.isSessionEditAncillaryStandalone(Currency.LoyaltyPoint))
    return inKind(PaymentCode.LoyaltyPoints, PaymentCategory.LoyaltyPoints);
  if (identity.isSessionBuyWithCarnet()) return inKind(PaymentCode.Carnet, PaymentCategory.Carnet);
  return CommonHelper.RoundToDecimals(amountsRecap.balanceDue, 2) === 0 ? 'nothingDue' : 'travellerChooses';
}

/** One payment after another goes back, each on its own terms. */
function refundNextPayment({ stateHelper }: Cart, terms: RefundTerms): PaymentModel | null {
  const [paymentToRefund] = GetPaymentsRefundable(stateHelper.nodePayments ?? []);
  if (!paymentToRefund) return null;
  return new PaymentModel({
    paymentMethod: { type: PaymentType.Refund, code: null, ctg: null },
    paymentToRefund,
    forcedToRefundWithCreditoTirvo: isRefundedAsCredit(paymentToRefund, terms),
  });
}

/** A card that would get its money back, were it not too late for that. */
function isRefundedAsCredit(payment: BookingPayment, { isLogged, areCardsRefunded }: RefundTerms): boolean {
  const [method] = GetRefundMethodsForPayment(payment.PaymentMethodCode, isLogged);
  return !areCardsRefunded && PaymentsCategoryRuleForTicket.groupByMethod(method)?.key === PaymentCategory.CreditCard;
}

/** Whether the traveller must know that some of the money comes back as credit. */
export const hasRefundAsCredit = (cart: Cart, terms: RefundTerms): boolean =>
  cart.isSessionWithRefund &&
  GetPaymentsRefundable(cart.stateHelper.nodePayments ?? []).some((payment) => isRefundedAsCredit(payment, terms));
