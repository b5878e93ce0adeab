import type { AcsResponse, PaymentNode } from '~/models/api/booking-messages';
import type { BookingPayment } from '~/models/api/booking-records';
import type { PaymentCategory, PaymentType } from './payment-enums';
import { PaymentCode } from './payment-enums';
import { BaseModel } from '~/models/common/base-model';
import type { LocalDateTime } from '~/models/common/date-helper';

export interface PaymentMethod {
  readonly type: PaymentType | null;
  readonly code: PaymentCode | null;
  readonly ctg: PaymentCategory | null;
}

export interface PaymentCard {
  readonly cardHolder: string | null;
  /** The digits typed, or the masked number of a saved card. */
  readonly cardNumber: string | null;
  /** "0" is January. */
  readonly cardMonth: string | null;
  readonly cardYear: string | number | null;
  readonly cardCode: PaymentCode | null;
  readonly cardCvv: string | null;
  /** The back end's id of a saved card. */
  readonly cardAccountId: number | null;
  /** Of a saved card. */
  readonly expiration: LocalDateTime | null;
  /** The customer's profile keeps the card after the payment. */
  readonly saveAsPreferred: boolean;
}

export interface PaypalAccount {
  readonly token: string | null;
  /** The customer wants to pay without PayPal's pages from now on. */
  readonly enable: boolean;
  /** The agreement that allows it already. */
  readonly billingId: string | null;
  readonly checkOutUrl?: string;
  readonly payerId?: string;
}

const NO_CARD: PaymentCard = {
  cardHolder: null,
  cardNumber: null,
  cardMonth: null,
  cardYear: null,
  cardCode: null,
  cardCvv: null,
  cardAccountId: null,
  expiration: null,
  saveAsPreferred: false,
};

const SECURE_CARDS: readonly (PaymentCode | null)[] = [
  PaymentCode.Mastercard3ds,
  PaymentCode.Visa3ds,
  PaymentCode.AmericanExpress,
];

/** One payment or refund, as the traveller has chosen it. */
export class PaymentModel extends BaseModel {
  paymentMethod: PaymentMethod = { type: null, code: null, ctg: null };
  /** Each a field's name and its value with "|" between them. */
  fieldsCustom: readonly string[] = [];
  card = NO_CARD;
  paypal: PaypalAccount | null = null;
  voucherOrCreditNumber: string | null = null;
  paymentToRefund: BookingPayment | null = null;
  /** Instead of going back to where it came from. */
  forcedToRefundWithCreditoTirvo = false;
  /** The card issuer's answer, with which the same payment is sent once more. */
  secure_3ds_resp: AcsResponse | null = null;
  /** Loyalty points that pay a part of the price. */
  amount?: number;

  constructor(source?: Partial<PaymentModel> | null) {
    super();
    this.assign(source);
  }

  /** PayPal finishes the booking in its own way. A refund only where nothing else has paid the ticket. */
  static NeedsPaypalManagement(
    model: PaymentModel | null,
    refundable: readonly BookingPayment[] = [],
    stored: readonly BookingPayment[] = [],
  ): boolean {
    if (!model) return false;
    if (refundable.length === 0) return model.paymentMethod.code === PaymentCode.Paypal;
    return model.paymentToRefund?.PaymentMethodCode === PaymentCode.Paypal && stored.length === 1;
  }

  static Is3DSFlow(payment: PaymentModel | PaymentNode): { has3DSCard: boolean; isAcsResp: boolean } {
    return payment instanceof PaymentModel
      ? { has3DSCard: SECURE_CARDS.includes(payment.paymentMethod.code), isAcsResp: payment.secure_3ds_resp !== null }
      : { has3DSCard: SECURE_CARDS.includes(payment.PaymentMethodCode), isAcsResp: !!payment.ThreeDSecureAcsResponse };
  }
}
