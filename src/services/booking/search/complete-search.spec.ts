import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { setCurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { SearchRequest } from '~/models/booking/search/search-request';
import { Agent, PromotionType } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';
import { VyxVipDiscountSvc } from '~/services/reference/content/vyx-vip-discount-svc';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { completeSearch } from './complete-search';

describe('completeSearch', () => {
  let vipDiscountSvc: VyxVipDiscountSvc;

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd()] });
    vipDiscountSvc = TestBed.inject(VyxVipDiscountSvc);
    await lastValueFrom(vipDiscountSvc.sync());
    await TestBed.inject(AuthSvc).setupStorage();
  });
  const payWith = (currency: Currency) =>
    setCurrentBookingIdentity(new BookingIdentity({ intent: SessionIntent.BuyTicket, currency }));
  afterEach(() => payWith(Currency.Euro));

  const { Voucher, Promocode, FareType } = PromotionType;
  const promotion = { AgentPromotionId: 'P1' };
  const staffFare = { AgentPromotion: { EmployeeOffersType: 1 } };
  const four = { AdultNumber: 1, ChildNumber: 1, YoungNumber: 1, SeniorNumber: 1, InfantNumber: 1 };

  it.each([
    ['a voucher', Voucher, {}, Currency.Euro, promotion, 'VIPPLATINUM'],
    ['a voucher when points pay', Voucher, {}, Currency.LoyaltyPoint, null, 'VIPPLATINUM'],
    ['an own promo code', Promocode, {}, Currency.Euro, promotion, null],
    ['an own and a typed promo code', Promocode, { Promocode: 'SUMMER' }, Currency.Euro, null, 'SUMMER'],
    ['a special fare and a typed code', FareType, { Promocode: 'SUMMER' }, Currency.Euro, promotion, 'SUMMER'],
    ['a staff fare', FareType, staffFare, Currency.Euro, staffFare.AgentPromotion, 'VIPPLATINUM'],
    ['as many passengers as the level allows', null, four, Currency.Euro, null, 'VIPPLATINUM'],
    ['one passenger too many', null, { ...four, AdultNumber: 2 }, Currency.Euro, null, null],
    // What an earlier customer or search has left behind.
    ['an old promotion', null, { AgentPromotion: promotion }, Currency.Euro, null, 'VIPPLATINUM'],
  ])('with %s', async (_, type, asked, currency, AgentPromotion, promocode) => {
    const AvailablePromotions =
      type === null ? [] : [{ PromotionId: 'P1', PromotionType: type, DisplayedTextIta: '', DisplayedTextEng: '' }];
    const customer = new Agent({ LoyaltyLevel: 'platinum_vip', AvailablePromotions });
    await TestBed.inject(AuthSvc).setStorage({ Signature: 'token', Agent: customer });
    payWith(currency);
    const request = new SearchRequest(asked);
    Object.freeze(request);

    const completed = completeSearch(request, customer, false, vipDiscountSvc);
    expect(completed).toMatchObject({ AgentPromotion, Promocode: promocode, IsGuest: false, ShowNestedSSR: true });
    expect(request).toEqual(new SearchRequest(asked));
  });

  it('adds nothing for a guest, for whom no discount is valid or not', () => {
    expect(completeSearch(new SearchRequest(), null, true, vipDiscountSvc)).toMatchObject({
      AgentPromotion: null,
      Promocode: null,
      IsGuest: true,
    });
    expect(vipDiscountSvc.hasValidDiscountApplied(1)).toBeNull();
  });
});
