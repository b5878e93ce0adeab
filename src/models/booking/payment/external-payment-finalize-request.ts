import type { ExternalPaymentFinalizeBookingBody } from '~/models/api/booking-messages';
import { Currency } from '~/models/common/currency';
import type { Cart } from '~/models/booking/cart/cart';
import { PaymentAccountType, PaymentCode, PaymentType } from './payment-enums';
import { BaseModel } from '~/models/common/base-model';
import type { Agent } from '~/models/customer/agent';
import { PaymentModel } from './payment-model';
import { composePayPal } from './payment-request-node';

type Payment = ExternalPaymentFinalizeBookingBody['Payment'];

/** What is asked of ExternalPaymentFinalizeBooking: to pay or refund with PayPal and to finish the booking at once. */
export class ExternalPaymentFinalizeRequest extends BaseModel {
  Payment: Payment = composePayment(new PaymentModel());

  constructor(source?: Partial<ExternalPaymentFinalizeRequest> | null) {
    super();
    this.assign(source);
  }

  /** A ticket that a change has made cheaper is refunded as a cancelled one is. */
  composeFromState(model: PaymentModel, { identity }: Cart, customer: Agent | null): void {
    const isRefund = identity.isSessionCancelAndRefund() || model.paymentMethod.type === PaymentType.Refund;
    this.Payment = isRefund ? composeRefund(model, customer) : composePayment(model);
  }
}

function composePayment(model: PaymentModel): Payment {
  return {
    PayPalPayment: model.paypal
      ? composePayPal(model)
      : { BillingAgreementID: '', EnableBillingAgreement: false, Token: '' },
    AccountType: null,
    PaymentID: 0,
    AccountNumberId: 0,
    PaymentMethodType: PaymentType.PrePaid,
    PaymentMethodCode: PaymentCode.Paypal,
    QuotedCurrencyCode: Currency.Euro,
  };
}

const composeRefund = ({ paymentToRefund }: PaymentModel, customer: Agent | null): Payment => ({
  ...composePayment(new PaymentModel()),
  AccountType: customer ? PaymentAccountType.CreditShell : PaymentAccountType.Pnr,
  PaymentID: paymentToRefund?.PaymentID ?? 0,
  PaymentMethodType: PaymentType.Refund,
});
