import { FopOperation } from '~/models/api/customer-messages';
import { PaymentCode } from '~/models/booking/payment/payment-enums';
import { describeInEveryZone } from '~/testing/device-zone';
import { FopRequest } from './fop-request';

const compose = (cardMonth: string, cardYear: string, cardCode = PaymentCode.Visa) => {
  const request = new FopRequest();
  const card = { cardHolder: 'ADA ROSSI', cardNumber: '4111111111111111', cardMonth, cardYear, cardCode };
  request.compose(card, FopOperation.ADD);
  return request;
};

describeInEveryZone('FopRequest keeps a card until the end of its month in Italy', () => {
  it.each([
    ['11', '2027', '2027-12-31T22:59:00Z'],
    ['5', '2026', '2026-06-30T21:59:00Z'],
    ['1', '2028', '2028-02-29T22:59:00Z'],
  ])('month %s of %s', (month, year, end) => {
    expect(compose(month, year).Expiration).toBe(`/Date(${Date.parse(end)}+0000)/`);
  });
});

describe('FopRequest', () => {
  it.each([
    [PaymentCode.Visa, PaymentCode.Visa3ds],
    [PaymentCode.PostePay, PaymentCode.Visa3ds],
    [PaymentCode.Mastercard, PaymentCode.Mastercard3ds],
    [PaymentCode.AmericanExpress, PaymentCode.AmericanExpress],
  ])('names the card %s as the operator does', (typed, sent) => {
    expect(compose('0', '2030', typed).PaymentMethodCode).toBe(sent);
  });

  it('takes a saved card out by its id, and leaves the rest as it was saved', () => {
    const saved = { AccountNumber: '****1111', AccountName: 'ADA', Expiration: '/Date(1+0000)/' };
    const request = new FopRequest();
    request.compose(
      { ...saved, FopId: 12345, PaymentMethodeCode: 'M3', PaymentMethodeType: 'ExternalAccount', AccountNumberId: 7 },
      FopOperation.DELETE,
    );
    expect(request.toPlainObj()).toEqual({ ...saved, OperationType: 2, PaymentMethodCode: 'M3', FopId: '12345' });
  });
});
