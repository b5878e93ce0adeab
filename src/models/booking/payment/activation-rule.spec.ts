import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import { Currency } from '~/models/common/currency';
import { Agent } from '~/models/customer/agent';
import { activationRule } from './activation-rule';
import { PaymentCategory, PaymentCode } from './payment-enums';

const { CashAndPoints, CreditCard, CreditShell, VoucherPromo } = PaymentCategory;
const customer = new Agent({ LoyaltyPoints: 200, CreditShell: 0.01 });

function cart(paidWith: readonly PaymentCode[] = [], fields: Partial<Cart> = {}, currency = Currency.Euro): Cart {
  const result = new Cart({
    identity: new BookingIdentity({ intent: SessionIntent.BuyTicket, currency }),
    ...fields,
  });
  result.isPaymentUsed = (code) => paidWith.some((used) => used === code);
  return result;
}

describe('means of payment', () => {
  const locked = cart([], { fareLockChoice: {} as FareLockChoice });
  const [voucher, points] = [cart([PaymentCode.Voucher]), cart([PaymentCode.CashAndPoints])];
  const both = cart([PaymentCode.Voucher, PaymentCode.CashAndPoints]);

  it.each([
    ['wallet', CreditShell, cart(), customer, true, null],
    ['empty wallet', CreditShell, cart(), new Agent(), false, 'CS_RULE_NO_CREDIT'],
    ['wallet of a guest', CreditShell, cart(), null, false, 'CS_RULE_NO_CREDIT'],
    ['voucher of a guest', VoucherPromo, cart(), null, true, null],
    ['second voucher', VoucherPromo, voucher, null, false, 'VO_RULE_KO_ONLY_ONE'],
    ['voucher after points', VoucherPromo, points, customer, false, 'VO_RULE_KO_NOT_WITH_CP'],
    ['voucher after both', VoucherPromo, both, customer, false, 'VO_RULE_KO_NOT_WITH_CP'],
    ['voucher for a locked price', VoucherPromo, locked, customer, false, null],
    ['points', CashAndPoints, cart(), customer, true, null],
    ['points of a guest', CashAndPoints, cart(), null, false, null],
    ['too few points', CashAndPoints, cart(), new Agent({ LoyaltyPoints: 199 }), false, null],
    ['points after a voucher', CashAndPoints, voucher, customer, false, null],
    ['points for a locked price', CashAndPoints, locked, customer, false, null],
    ['points for an award ticket', CashAndPoints, cart([], {}, Currency.LoyaltyPoint), customer, false, null],
    ['card', CreditCard, both, null, true, null],
  ])('%s', (_, category, content, agent, isOk, errorCode) => {
    expect(activationRule(category, content, agent, true)).toEqual({ isOk, errorCode });
  });

  it('points are for travellers, not for business accounts', () => {
    expect(activationRule(CashAndPoints, cart(), customer, false).isOk).toBe(false);
  });
});
