import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';
import type { AcsResponse, PaymentNode, StartPayPalTransactionBody } from '~/models/api/booking-messages';
import type { BackEndDate, PaymentField } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import type { Cart } from '~/models/booking/cart/cart';
import { PaymentAccountType, PaymentCategory, PaymentCode, PaymentType } from './payment-enums';
import { NormalizePaymentCode3DS } from '~/models/booking/rules/refunds';
import { BaseModel } from '~/models/common/base-model';
import { DateHelper } from '~/models/common/date-helper';
import type { Agent } from '~/models/customer/agent';
import type { PaymentCard } from './payment-model';
import { PaymentModel } from './payment-model';

const BROWSER_ACCEPT =
  'text/html,application/xhtml+xml,application/xml;q=0.9,image/webp,image/apng,*/*;q=0.8,application/signed-exchange;v=b3';

/** What the card's issuer needs to ask the traveller for consent. */
const composeAuthRequest = (): PaymentNode['ThreeDSecureAuthReq'] => ({
  BrowserAccept: BROWSER_ACCEPT,
  BrowserUserAgent: navigator.userAgent || '',
  IPAddress: '127.0.0.1',
  TermUrl: ENV.api.THREEDS_TERM_URL.request,
});

/** A payment or refund, as the back end wants it. Fields that nobody sets are not sent. */
export class PaymentRequestNode extends BaseModel implements PaymentNode {
  PaymentMethodType: PaymentType | null = null;
  PaymentMethodCode: PaymentCode | null = null;
  PaymentAccountType: PaymentNode['PaymentAccountType'] = -1;
  QuotedCurrencyCode: Currency | null = null;
  PaymentID = -1;
  PayPalPayment: PaymentNode['PayPalPayment'] = null;
  AccountNumber?: string;
  AccountNumberId?: number;
  Expiration?: BackEndDate;
  PaymentFields?: PaymentField[];
  ThreeDSecureAuthReq?: PaymentNode['ThreeDSecureAuthReq'];
  ThreeDSecureAcsResponse?: AcsResponse;
  Amount?: number;
  /** Only for an order of the product shop. */
  StartPayPalPayment?: Omit<StartPayPalTransactionBody, 'Signature' | 'SourceSystem' | 'Amount'>;

  constructor(source?: Partial<PaymentRequestNode> | null) {
    super();
    this.assign(source);
  }

  compose(model: PaymentModel, cart: Cart, customer: Agent | null): void {
    const { type } = model.paymentMethod;
    if (type === PaymentType.Refund) this.assign(composeRefund(model, cart, customer));
    else if (type === PaymentType.ExternalAccount) this.assign(composeCard(model, cart));
    else this.assign(composeFromAccount(model, cart, customer));
  }

  composeForProductCreateOrder(model: PaymentModel, cart: Cart, customer: Agent | null): void {
    const { paypal } = model;
    if (!paypal) {
      this.compose(model, cart, customer);
      return;
    }
    const { enable: EnableBillingAgreement, billingId, token } = paypal;
    this.assign(composeCard(model, cart));
    if (billingId) {
      this.PayPalPayment = { BillingAgreementID: billingId, EnableBillingAgreement, Token: token };
      return;
    }
    const { PAYPAL_SUCCESS_URL: SuccessURL, PAYPAL_FAIL_URL: FailURL } = AppGlobals.URL;
    this.StartPayPalPayment = { EnableBillingAgreement, SuccessURL, FailURL, Culture: 0 };
  }

  composeForProductFinalize(model: PaymentModel, cart: Cart): void {
    this.assign(composeCard(model, cart));
    if (model.paymentMethod.ctg === PaymentCategory.Paypal) this.PayPalPayment = composePayPal(model);
  }
}

export const composePayPal = ({ paypal }: PaymentModel): NonNullable<PaymentNode['PayPalPayment']> => ({
  BillingAgreementID: paypal?.billingId ?? null,
  EnableBillingAgreement: paypal?.enable ?? false,
  Token: paypal?.token ?? null,
});

/** The first request asks for the issuer's consent, the second, with the issuer's answer, pays. */
function composeCard(model: PaymentModel, { identity }: Cart): Partial<PaymentNode> {
  const { paymentMethod, card, fieldsCustom, secure_3ds_resp: answer } = model;
  const code = paymentMethod.code && NormalizePaymentCode3DS(paymentMethod.code, '3DS');
  const { has3DSCard } = PaymentModel.Is3DSFlow(new PaymentModel({ paymentMethod: { ...paymentMethod, code } }));
  const Expiration = composeExpiration(card);
  return {
    PaymentMethodType: paymentMethod.type,
    PaymentMethodCode: code,
    ...(card.cardNumber && { AccountNumber: card.cardNumber }),
    AccountNumberId: card.cardAccountId ?? 0,
    ...(has3DSCard && !answer && { ThreeDSecureAuthReq: composeAuthRequest() }),
    ...(has3DSCard && answer && { ThreeDSecureAuthReq: null, ThreeDSecureAcsResponse: answer }),
    ...(Expiration && { Expiration }),
    PaymentFields: fieldsCustom.map(readField),
    QuotedCurrencyCode: Currency.Euro,
    PaymentID: identity.isSessionBuy() ? 0 : -1,
  };
}

/** The last minute of the card's last month in Italy. Without a card there is none. */
function composeExpiration({ cardAccountId, expiration, cardMonth, cardYear }: PaymentCard): BackEndDate | null {
  if (cardAccountId) return DateHelper.DateToJsonItaly(expiration ?? DateHelper.NowInItaly());
  if (!cardMonth || !cardYear) return null;
  return DateHelper.DateToJsonItaly(new Date(Number(cardYear), Number(cardMonth) + 1, 0), 'endOf');
}

function readField(field: string): PaymentField {
  const [FieldName, ...value] = field.split('|');
  return { FieldName, FieldValue: value.join('|') };
}

function composeFromAccount(model: PaymentModel, { identity }: Cart, customer: Agent | null): Partial<PaymentNode> {
  const { type, code } = model.paymentMethod;
  const AccountNumber = model.voucherOrCreditNumber ?? '';
  const method = { PaymentMethodType: type, PaymentMethodCode: code };
  const credit = { PaymentMethodType: PaymentType.CreditFile, PaymentMethodCode: PaymentCode.CreditFile };

  switch (code) {
    case PaymentCode.CreditShell:
      return {
        ...credit,
        PaymentAccountType: PaymentAccountType.CreditShell,
        AccountNumber: customer?.CustomerId ?? '',
      };
    case PaymentCode.CreditFile:
      return {
        ...credit,
        PaymentAccountType: PaymentAccountType.Pnr,
        AccountNumber,
        QuotedCurrencyCode: Currency.Euro,
      };
    case PaymentCode.LoyaltyPoints:
      return { ...method, QuotedCurrencyCode: identity.currency };
    case PaymentCode.CashAndPoints:
      return { ...method, QuotedCurrencyCode: Currency.Euro, Amount: model.amount };
    case PaymentCode.Carnet:
      return {
        ...method,
        QuotedCurrencyCode: identity.currency,
        PaymentFields: [{ FieldName: 'ASSETID', FieldValue: identity.carnet?.carnetId ?? '' }],
      };
    case PaymentCode.Voucher:
      return { ...method, AccountNumber, QuotedCurrencyCode: Currency.Euro };
    default:
      return {};
  }
}

/** The back end knows the amount. Without a payment's id it also chooses what to give back. */
function composeRefund(model: PaymentModel, { stateHelper }: Cart, customer: Agent | null): Partial<PaymentNode> {
  const { paymentToRefund, paymentMethod } = model;
  const refund = { PaymentMethodType: PaymentType.Refund, PaymentAccountType: PaymentAccountType.Unmapped };
  const PaymentID = paymentToRefund?.PaymentID ?? -1;

  if (paymentToRefund?.PaymentMethodCode === PaymentCode.CashAndPoints) {
    return {
      ...refund,
      PaymentMethodCode: PaymentCode.CashAndPoints,
      QuotedCurrencyCode: Currency.Euro,
      PaymentAccountType: PaymentAccountType.Pnr,
      AccountNumber: stateHelper.pnr ?? '',
      PaymentID,
    };
  }
  switch (paymentMethod.ctg) {
    case PaymentCategory.CreditoTirvo:
      return { ...refund, PaymentAccountType: PaymentAccountType.Pnr };
    case PaymentCategory.CreditShell:
      return {
        ...refund,
        PaymentAccountType: PaymentAccountType.CreditShell,
        AccountNumber: customer?.CustomerId ?? '',
      };
    case PaymentCategory.Paypal:
      return { ...refund, PaymentMethodCode: PaymentCode.Paypal, PaymentID };
    default:
      return { ...refund, PaymentID };
  }
}
