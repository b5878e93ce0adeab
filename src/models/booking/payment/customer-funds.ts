import type { Cart } from '~/models/booking/cart/cart';
import { PaymentAccountType, PaymentCode } from './payment-enums';
import { CommonHelper } from '~/models/common/common-helper';
import { Agent } from '~/models/customer/agent';
import type { BalanceStatus } from './balance-status';
import { CashAndPointsHelper } from './cash-and-points-helper';

/** What a customer has left after a payment, until the next login tells it. */

const subtract = (funds: number, spent: number) => Math.max(0, CommonHelper.RoundFloats(funds - spent));

/** Null when the payment took nothing from the wallet. */
export function takeFromWallet(customer: Agent, { lastPaymentResp: answer }: BalanceStatus): Agent | null {
  const payment = answer && 'Payment' in answer ? answer.Payment : null;
  if (payment?.PaymentAccountType !== PaymentAccountType.CreditShell) return null;
  return new Agent({ ...customer, CreditShell: subtract(customer.CreditShell, payment.QuotedAmount ?? 0) });
}

/** Null when the booking took no points. What the ticket had cost before it was changed is gone already. */
export function takePoints(customer: Agent, cart: Cart): Agent | null {
  const paidBefore = cart.identity.ticket?.getPaymentsId() ?? [];
  const findPayments = (code: PaymentCode) =>
    cart.getPayments(code).filter(({ PaymentID }) => !paidBefore.includes(PaymentID));
  const inPoints = findPayments(PaymentCode.LoyaltyPoints);
  const inCashAndPoints = findPayments(PaymentCode.CashAndPoints);
  if (inPoints.length + inCashAndPoints.length === 0) return null;

  const spent =
    CashAndPointsHelper.GetAmountsRecapFromPaymentNode(inPoints).eur +
    CashAndPointsHelper.GetAmountsRecapFromPaymentNode(inCashAndPoints).points;
  const LoyaltyPoints = subtract(customer.LoyaltyPoints, spent);
  const LoyaltyInfo = customer.LoyaltyInfo && { ...customer.LoyaltyInfo, AvailableLoyaltyPoints: LoyaltyPoints };
  return new Agent({ ...customer, LoyaltyPoints, LoyaltyInfo });
}
