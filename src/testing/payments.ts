import { defer, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { AcsResponse } from '~/models/api/booking-messages';
import { PaymentModel } from '~/models/booking/payment/payment-model';
import type { PaymentMethod } from '~/models/booking/payment/payment-model';
import { PaymentCategory, PaymentCode, PaymentType } from '~/models/booking/payment/payment-enums';
import type { PaymentBrowser } from '~/services/booking/payment/payment-outcome';
import type { Decision } from '../../simulator/payment-walk';
import { answerCardIssuer, answerPayPal } from '../../simulator/payment-walk';
import type { Simulator } from '../../simulator/simulator';

/** What travellers pay with, as the panels of the payment page hand it over. */

const method = (type: PaymentType, code: PaymentCode, ctg: PaymentCategory): PaymentMethod => ({ type, code, ctg });

export function card(cardNumber = '4111111111111111'): PaymentModel {
  const model = new PaymentModel({
    paymentMethod: method(PaymentType.ExternalAccount, PaymentCode.Visa, PaymentCategory.CreditCard),
    fieldsCustom: ['CC::VerificationCode|123', 'CC::AccountHolderName|ADA ROSSI'],
  });
  model.card = { ...model.card, cardNumber, cardMonth: '0', cardYear: new Date().getFullYear() + 3 };
  return model;
}

export const paypal = (enable = false, billingId: string | null = null): PaymentModel =>
  new PaymentModel({
    paymentMethod: method(PaymentType.PrePaid, PaymentCode.Paypal, PaymentCategory.Paypal),
    paypal: { token: null, enable, billingId },
  });

export const voucher = (voucherOrCreditNumber = '22222222222222222'): PaymentModel =>
  new PaymentModel({
    paymentMethod: method(PaymentType.Voucher, PaymentCode.Voucher, PaymentCategory.VoucherPromo),
    voucherOrCreditNumber,
  });

export const creditFile = (voucherOrCreditNumber = 'CREDIT'): PaymentModel =>
  new PaymentModel({
    paymentMethod: method(PaymentType.CreditFile, PaymentCode.CreditFile, PaymentCategory.CreditoTirvo),
    voucherOrCreditNumber,
  });

export const wallet = (): PaymentModel =>
  new PaymentModel({
    paymentMethod: method(PaymentType.CreditShell, PaymentCode.CreditShell, PaymentCategory.CreditShell),
  });

export const cashAndPoints = (amount: number): PaymentModel =>
  new PaymentModel({
    paymentMethod: method(PaymentType.PrePaid, PaymentCode.CashAndPoints, PaymentCategory.CashAndPoints),
    amount,
  });

export const points = (): PaymentModel =>
  new PaymentModel({
    paymentMethod: method(PaymentType.PrePaid, PaymentCode.LoyaltyPoints, PaymentCategory.LoyaltyPoints),
  });

/** Goes through the pages of card issuers and PayPal without showing them. */
export class PretendedPaymentBrowser implements PaymentBrowser {
  /** "Close": agrees, but the card issuer's page is gone before the app has read the answer. */
  decision: Decision | 'Close' = 'Confirm';
  isOpen = false;
  private answer: AcsResponse = { PaRes: '', MD: '' };

  constructor(private readonly simulator: Simulator) {}

  showFor3DS(formHtml: string): Observable<unknown> {
    const decision = this.decision === 'Refuse' ? 'Refuse' : 'Confirm';
    return this.open(async () => (this.answer = await answerCardIssuer(this.simulator, formHtml, decision)));
  }

  retrieveAcsResponse(): Promise<Partial<AcsResponse>> {
    return Promise.resolve(this.decision === 'Close' ? {} : this.answer);
  }

  showForPaypal(url: string): Observable<{ url: string }> {
    const decision = this.decision === 'Confirm' ? 'Confirm' : 'Refuse';
    return this.open(() => answerPayPal(this.simulator, url, decision)).pipe(map((wayBack) => ({ url: wayBack })));
  }

  closeBrowser(): void {
    this.isOpen = false;
  }

  private open<T>(visit: () => Promise<T>): Observable<T> {
    return defer(() => {
      this.isOpen = true;
      return visit();
    });
  }
}
