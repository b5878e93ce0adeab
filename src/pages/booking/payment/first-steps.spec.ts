import { TestBed } from '@angular/core/testing';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { Currency } from '~/models/common/currency';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { FirstSteps } from './first-steps';

describe('FirstSteps', () => {
  it.each([
    ['APPLIED', undefined],
    ['NOT_APPLIED', 'PROMO_VOUCHER_NOT_APPLIED'],
    ['NOT_APPLIED_1010', 'PROMO_VOUCHER_NOT_APPLIED'],
    ['NOT_APPLIED_1102', '1102'],
    ['NOT_APPLIED_', '1100'],
  ])('tells of a voucher that is %s: %s', (crmPromoVoucherStatus, told) => {
    const showToast = vi.fn();
    TestBed.configureTestingModule({ providers: [{ provide: AlertUI, useValue: { showToast } }] });
    const identity = new BookingIdentity({ intent: SessionIntent.BuyTicket, currency: Currency.Euro });
    const cart = new Cart({ identity, crmPromoVoucherStatus });
    const session = { cart: () => cart, hasChoice: () => false, lacksPoints: () => false } as never;
    const steps = TestBed.runInInjectionContext(() => new FirstSteps(session, vi.fn(), vi.fn()));
    steps.take();
    steps.stop();
    expect(showToast.mock.calls[0]?.[0]).toBe(told);
  });
});
