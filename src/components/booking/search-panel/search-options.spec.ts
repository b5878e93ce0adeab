import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { provideIonic } from '~/app/provide-ionic';
import { Currency } from '~/models/common/currency';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { Agent } from '~/models/customer/agent';
import { StoreHelper } from '~/services/booking/store-helper';
import { StackView } from '~/services/ui/navigation/stack-view';
import { LoginSuccess } from '~/store/auth/auth-actions';
import { UpdatePaxs, UpdatePromocode } from '~/store/booking/booking-actions';
import { storeBooking } from '~/store/booking/booking-selectors';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { SearchOptions } from './search-options';

const contact = { Name: 'Ada', Surname: 'Rossi' };
const employee = {
  RoleCode: 'WEMP',
  LoyaltyInfo: { LoyaltyLevel: 'Member' },
  EmployeeOffers: [0, 1, 2].map((OfferType) => ({ OfferType, Contacts: Array.from({ length: 5 }, () => contact) })),
} as Partial<Agent>;
const [WORK, PASS, THREE, PUBLIC] = [0, 1, 2, -1];

describe('the options of a search', () => {
  let options: ComponentFixture<SearchOptions>;
  const store = () => TestBed.inject<Store<object>>(Store);
  const booking = () => store().selectSignal(storeBooking)();

  beforeEach(() => {
    const view = new StackView('SearchPage', SearchOptions, {});
    view.enter();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        provideTranslateService(),
        { provide: StackView, useValue: view },
      ],
    });
  });

  async function show(paxs: Partial<JourneyPaxs> = {}, customer?: Partial<Agent>, hasPromocode = false): Promise<void> {
    if (customer) store().dispatch(LoginSuccess({ Agent: new Agent(customer) }, [], true));
    store().dispatch(UpdatePaxs({ ...ONE_ADULT, ...paxs }));
    options = TestBed.createComponent(SearchOptions);
    options.componentRef.setInput('hasPromocode', hasPromocode);
    await options.whenStable();
  }

  async function shown(): Promise<string> {
    await options.whenStable();
    const controls = (options.nativeElement as HTMLElement).querySelectorAll('select, ion-checkbox');
    const names = { LOYALTY: 'points', BUSINESS_FALDENO: 'business', FLEX_OFFERS: 'flexible' };
    return Array.from(controls, ({ tagName, textContent }) => {
      if (tagName === 'SELECT') return 'staff';
      return Object.entries(names).find(([key]) => textContent.includes(key))?.[1] ?? textContent.trim();
    }).join(' ');
  }

  it.each([
    ['a guest', [{}], 'business flexible'],
    ['an employee', [{}, employee], 'staff points business flexible'],
    ['an employee with a dog', [{ pet: 1 }, employee], 'staff business flexible'],
    ['an employee with a promo code', [{}, employee, true], 'staff business flexible'],
    ['a new customer', [{}, { LoyaltyInfo: { LoyaltyLevel: 'Base' } } as Partial<Agent>], 'business flexible'],
  ] as [string, Parameters<typeof show>, string][])('suit %s', async (_, traveller, expected) => {
    await show(...traveller);
    expect(await shown()).toBe(expected);
  });

  it.each([
    [WORK, { adult: 2, child: 1 }, { adult: 1 }],
    [THREE, { adult: 3, child: 1 }, { adult: 3 }],
    [PASS, { adult: 3, child: 1 }, { adult: 3, child: 1 }],
  ])('with the staff offer %i make of %o the travellers %o', async (type, paxs, expected) => {
    await show(paxs, employee);
    options.componentInstance.updateFilter(true, true);
    options.componentInstance.updateEmployeeOfferByForm(type);
    expect(await shown()).toBe('staff');
    const { cart, searchFilter, identity } = booking();
    expect([cart.employeeOffer?.OfferType, identity.currency]).toEqual([type, Currency.Euro]);
    expect(cart.paxs).toEqual({ ...ONE_ADULT, ...expected });
    expect([searchFilter.businessProdsOnly, searchFilter.flexFaresOnly]).toEqual([false, false]);

    options.componentInstance.updateEmployeeOfferByForm(PUBLIC);
    expect(await shown()).toBe('staff points business flexible');
    expect(booking().cart.employeeOffer).toBeNull();
  });

  it('pay with points for people only, and without a promo code', async () => {
    await show({ adult: 2, pet: 1 }, employee);
    store().dispatch(UpdatePromocode({ code: 'ABC', hidden: true }));
    options.componentInstance.updateCurrencyReqByForm(true);
    expect(booking()).toMatchObject({ paxs: { adult: 2, pet: 0 }, promocode: { code: null, hidden: false } });
    expect(booking().cart.identity.isSessionBuyWithLYP()).toBe(true);

    options.componentInstance.updateEmployeeOfferByForm(PUBLIC);
    expect(booking().identity.currency).toBe(Currency.LoyaltyPoint);
    options.componentInstance.updateCurrencyReqByForm(false);
    expect(booking().identity.currency).toBe(Currency.Euro);
  });

  it('let a guest leave a search in points, to which a link has led', async () => {
    TestBed.inject(StoreHelper).setSessionBuyWithLoyalty();
    await show();
    expect(await shown()).toBe('points business flexible');
    options.componentInstance.updateCurrencyReqByForm(false);
    expect(await shown()).toBe('business flexible');
  });
});
