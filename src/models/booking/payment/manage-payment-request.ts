import type { Cart } from '~/models/booking/cart/cart';
import { PaymentCategory, PaymentCode, PaymentType } from './payment-enums';
import { PaymentsCategoryRuleForTicket } from '~/models/booking/rules/payment-categories';
import { GetRefundMethodsForPayment } from '~/models/booking/rules/refunds';
import { BaseModel } from '~/models/common/base-model';
import type { Agent } from '~/models/customer/agent';
import type { PaymentMethod } from './payment-model';
import { PaymentModel } from './payment-model';
import { PaymentRequestNode } from './payment-request-node';

/** What is asked of ManagePayment. */
export class ManagePaymentRequest extends BaseModel {
  /** Null for a guest. */
  CustomerId: string | null = null;
  Payment = new PaymentRequestNode();

  constructor(source?: Partial<ManagePaymentRequest> | null) {
    super();
    this.assign(source);
  }

  composeFromState(model: PaymentModel, cart: Cart, customer: Agent | null): void {
    this.Payment = this.customizePaymentByMethod(model, cart, customer);
    this.CustomerId = customer?.CustomerId ?? null;
  }

  customizePaymentByMethod(model: PaymentModel, cart: Cart, customer: Agent | null): PaymentRequestNode {
    const isRefund = model.paymentMethod.type === PaymentType.Refund;
    const paymentMethod = isRefund ? chooseRefundMethod(model, customer) : model.paymentMethod;
    const node = new PaymentRequestNode();
    node.compose(new PaymentModel({ ...model, paymentMethod }), cart, customer);
    return node;
  }
}

function chooseRefundMethod(
  { forcedToRefundWithCreditoTirvo, paymentToRefund }: PaymentModel,
  customer: Agent | null,
): PaymentMethod {
  const type = PaymentType.Refund;
  if (forcedToRefundWithCreditoTirvo) return { type, code: PaymentCode.CreditFile, ctg: PaymentCategory.CreditoTirvo };
  const [code = null] = GetRefundMethodsForPayment(paymentToRefund?.PaymentMethodCode ?? '', customer !== null);
  return { type, code, ctg: (code && PaymentsCategoryRuleForTicket.groupByMethod(code)?.key) ?? null };
}
