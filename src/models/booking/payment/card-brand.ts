import { PaymentCode } from './payment-enums';

export type CardStyle = 'visa' | 'mastercard' | 'amex';

export interface CardBrand {
  readonly code: PaymentCode;
  readonly cssClass: CardStyle;
}

const POSTE_PAY = /^(402360|402361|403035|417631)\d{10}$/;

const BRANDS: readonly (readonly [numbers: RegExp, code: PaymentCode, cssClass: CardStyle])[] = [
  [/^5[1-5]\d{5,}$/, PaymentCode.Mastercard, 'mastercard'],
  [POSTE_PAY, PaymentCode.PostePay, 'visa'],
  [/^4\d{6,}$/, PaymentCode.Visa, 'visa'],
  [/^3[47]\d{5,}$/, PaymentCode.AmericanExpress, 'amex'],
];

/** The brand of a card's number, as soon as seven digits are typed. */
export function recognizeCreditCardType(number: string): CardBrand | null {
  const brand = BRANDS.find(([numbers]) => numbers.test(number.trim()));
  return brand ? { code: brand[1], cssClass: brand[2] } : null;
}

const STYLES: Partial<Record<string, CardStyle>> = {
  [PaymentCode.Visa]: 'visa',
  [PaymentCode.Visa3ds]: 'visa',
  [PaymentCode.PostePay]: 'visa',
  [PaymentCode.Mastercard]: 'mastercard',
  [PaymentCode.Mastercard3ds]: 'mastercard',
  [PaymentCode.AmericanExpress]: 'amex',
};

/** The logo of a saved card. */
export const getCssByCodeValue = (code: string): CardStyle | '' => STYLES[code.toUpperCase()] ?? '';
