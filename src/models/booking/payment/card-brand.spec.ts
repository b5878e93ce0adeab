import { getCssByCodeValue, recognizeCreditCardType } from './card-brand';
import { PaymentCode } from './payment-enums';

describe('card brands', () => {
  it.each([
    ['5299480000000000', PaymentCode.Mastercard, 'mastercard'],
    ['5612345', undefined, undefined],
    [' 4539571 ', PaymentCode.Visa, 'visa'],
    ['453957', undefined, undefined],
    ['4023601234567890', PaymentCode.PostePay, 'visa'],
    ['40236012345678901', PaymentCode.Visa, 'visa'],
    ['3712345', PaymentCode.AmericanExpress, 'amex'],
    ['3512345', undefined, undefined],
    ['4539571x', undefined, undefined],
    ['', undefined, undefined],
  ])('tell %s', (number, code, cssClass) => {
    const brand = recognizeCreditCardType(number);
    expect([brand?.code, brand?.cssClass]).toEqual([code, cssClass]);
  });

  it('have a logo for saved cards, however their code is written', () => {
    expect(['py', 'V3', 'm3', 'AX', 'DI'].map(getCssByCodeValue)).toEqual(['visa', 'visa', 'mastercard', 'amex', '']);
  });
});
