import type { Cart } from '~/models/booking/cart/cart';
import { Currency } from '~/models/common/currency';
import type { Agent } from '~/models/customer/agent';
import { PaymentCategory, PaymentCode } from './payment-enums';

export interface ActivationRule {
  readonly isOk: boolean;
  /** The text that says why not, where there is one. */
  readonly errorCode: string | null;
}

const answer = (isOk: boolean, errorCode: string | null = null): ActivationRule => ({
  isOk,
  errorCode: isOk ? null : errorCode,
});

/** Whether a means of payment may be used for what stands in the cart. */
export function activationRule(
  category: PaymentCategory,
  cart: Cart,
  customer: Agent | null,
  isTirvoCtx: boolean,
): ActivationRule {
  const [hasVoucher, hasPoints] = [PaymentCode.Voucher, PaymentCode.CashAndPoints].map((code) =>
    cart.isPaymentUsed(code),
  );
  switch (category) {
    case PaymentCategory.CreditShell:
      return answer((customer?.CreditShell ?? 0) > 0, 'CS_RULE_NO_CREDIT');
    case PaymentCategory.VoucherPromo:
      if (hasPoints) return answer(false, 'VO_RULE_KO_NOT_WITH_CP');
      if (hasVoucher) return answer(false, 'VO_RULE_KO_ONLY_ONE');
      return answer(!cart.isSessionBuyWithFareLock);
    case PaymentCategory.CashAndPoints:
      return answer(
        isTirvoCtx &&
          !!customer?.isOkCashAndPointStaticRule() &&
          !hasPoints &&
          !hasVoucher &&
          cart.identity.isSessionBuyTicket(Currency.Euro) &&
          !cart.isSessionBuyWithFareLock,
      );
    default:
      return answer(true);
  }
}
