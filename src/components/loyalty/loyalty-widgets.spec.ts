/*
 * Renders loyalty widgets against a simulated back end and checks mostly the words a customer
 * would read. beforeEach configures a TestBed in which the benefits, rewards and browser services
 * are replaced by shared mocks. A test then prepares the mocks or the cache as it needs, calls
 * show() and works with the functions that come back. The test of the operator's data discards
 * that set-up and logs in to a simulator, with the replaced services back in their own form.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, lastValueFrom, of, Subject } from 'rxjs';
import { Language } from '~/config/language';
import type { BonusBenefitsPage, EditorialContentPage } from '~/models/api/content-server-messages';
import { ErrorApi } from '~/models/api/error-api';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { CurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { CrmPromotionTracking } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import { Agent, PromotionType } from '~/models/customer/agent';
import { LoyaltyHeaderLayout } from '~/models/loyalty/loyalty-header-layout';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { StoreHelper } from '~/services/booking/store-helper';
import { AuthSvc } from '~/services/customer/auth-svc';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { BonusBenefitsSvc } from '~/services/loyalty/bonus-benefits-svc';
import { LoyaltyRewardsSvc } from '~/services/loyalty/loyalty-rewards-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { VyxVipDiscountSvc } from '~/services/reference/content/vyx-vip-discount-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import type { StackView } from '~/services/ui/navigation/stack-view';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { IabSvc } from '~/services/ui/iab-svc';
import { TrackCustomerPromotion } from '~/store/booking/booking-actions';
import { createMember } from '~/testing/loyalty-fixtures';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { createSimulator } from '../../../simulator/simulator';
import { LoyaltyBenefitsTableComponent } from './loyalty-benefits-table/loyalty-benefits-table';
import { LoyaltyCommunicationsComponent } from './loyalty-communications/loyalty-communications';
import { LoyaltyHeaderComponent } from './loyalty-header/loyalty-header';
import { LoyaltyPointsRecapComponent } from './loyalty-points-recap/loyalty-points-recap';
import { LoyaltyPromotionsCrmComponent } from './loyalty-promotions-crm/loyalty-promotions-crm';
import { LoyaltyRewardsRecapComponent } from './loyalty-rewards-recap/loyalty-rewards-recap';

/** A customer of whom the operator sent nothing about the programme. */
const stranger = new Agent({ Name: 'Ugo', CustomerId: '7' });

/**
 * Joins the text nodes with spaces, so that words of neighbouring elements don't run together as
 * they would in textContent. A node that is neither text nor a parent, such as a comment, yields
 * an empty string.
 */
const wordsOf = (node: Node): string =>
  node instanceof Text ? node.data : [...node.childNodes].map(wordsOf).join(' ');

describe('loyalty widgets', () => {
  // The mocks are created once for the whole suite, so what a test configures on them outlasts it
  // unless it is reset or overwritten.
  const getBonusBenefits = vi.fn();
  const getTicketRewardsForCustomer = vi.fn();
  const createBrowserTab = vi.fn();

  beforeEach(async () => {
    // Calls recorded in an earlier test would break the expectation that no browser tab was
    // opened.
    createBrowserTab.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: BonusBenefitsSvc, useValue: { getBonusBenefits } },
        { provide: LoyaltyRewardsSvc, useValue: { getTicketRewardsForCustomer } },
        { provide: IabSvc, useValue: { createBrowserTab } },
      ],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  // Creates the widget, sets its inputs and waits until it is stable. The returned functions all
  // work on this one fixture, so a test can change inputs and tap in turn and watch the same
  // instance react.
  async function show<T>(type: Type<T>, inputs: Record<string, unknown> = {}) {
    const fixture = TestBed.createComponent(type);
    const element = fixture.nativeElement as HTMLElement;
    const set = async (changes: Record<string, unknown>) => {
      // All changes are set before the one wait, so the widget is judged with the complete set. An
      // empty object changes nothing and merely waits for rendering.
      for (const [name, value] of Object.entries(changes)) fixture.componentRef.setInput(name, value);
      await fixture.whenStable();
    };
    await set(inputs);
    // Joining by spaces also puts one before a comma that starts a text node; the second
    // replacement takes it out again.
    const text = () => wordsOf(element).replace(/\s+/g, ' ').replace(/ ,/g, ',').trim();
    const tap = async (selector: string) => {
      // A selector that matches nothing makes the tap do nothing, without an error. A test
      // therefore has to check the effect of the tap.
      element.querySelector<HTMLElement>(selector)?.click();
      await fixture.whenStable();
    };
    return { element, set, text, tap };
  }

  describe('header', () => {
    const { Profile, SimplePoints, FullLevel } = LoyaltyHeaderLayout;
    const points = { AvailableLoyaltyPoints: 1234 };

    // The layouts differ in the name: Profile expects it in full, the other two expect the
    // initial. Base has no level line in Profile, and a Member whose RoleCode is WEMP lacks the
    // words about the loyalty program that Platinum gets. The stranger rows show that missing
    // loyalty data leaves name and code standing.
    it.each([
      [
        createMember('Platinum'),
        Profile,
        'Giulia Bianchi Tirvo Star Code 1000482615 Level: Privilege Plus Loyalty program',
      ],
      [createMember('Base'), Profile, 'Giulia Bianchi Tirvo Star Code 1000482615'],
      [
        createMember('Member', {}, { RoleCode: 'WEMP' }),
        Profile,
        'Giulia Bianchi Tirvo Star Code 1000482615 Level: Member',
      ],
      [createMember('Member', points), SimplePoints, 'G Tirvo Star Code 1000482615 Member points 1.234'],
      [
        createMember('Black_Vip', { AmexCardHolder: true }),
        FullLevel,
        'G Tirvo Star Code 1000482615 You are: Black Vip Customer American Express card holder',
      ],
      [stranger, Profile, 'Ugo Tirvo Star Code 7'],
      [stranger, FullLevel, 'U Tirvo Star Code 7'],
    ])('tells who the customer is (%#)', async (customer, layout, text) => {
      expect((await show(LoyaltyHeaderComponent, { customer, layout })).text()).toBe(text);
    });
  });

  describe('points', () => {
    const section = (Title: string) => ({ Title, Description: '', Tooltip: '' });
    // The order of the sections matters: the first title goes with the available points, the
    // second with the qualifying ones.
    const page: BonusBenefitsPage = { PointsDescriptionSection: [section('Points'), section('Qualifying')] };

    beforeEach(() => {
      // mockReset also drops an unused one-time answer of an earlier test; the ordinary answer is
      // the page with both titles.
      getBonusBenefits.mockReset().mockReturnValue(of(page));
      // This request fails on purpose, so it supplies no figures and those expected below are the
      // ones in the customer passed in.
      vi.spyOn(TestBed.inject(CustomerSvc), 'getLoyaltyPoints').mockReturnValue(of(new ErrorApi()));
    });

    const figures = { AvailableLoyaltyPoints: 5000, QualifyingPoints: 1200 };

    // One instance goes through the levels, and inputs stay set from step to step. Premium has
    // both figures and a progress bar, Black_Vip just the available points. Once hideAvailablePts
    // is set, nothing is left for Black_Vip, while Base still shows its trips.
    it('shows what fits the level', async () => {
      const recap = await show(LoyaltyPointsRecapComponent, { customer: createMember('Premium', figures) });
      expect(recap.text()).toMatch(/^5\.000 Points 1\.200 Qualifying Member 2 trips Premium 500 pt\*/);
      expect(recap.element.querySelector('.progress-bar')?.classList).toContain('consumer-premium-lv-1');
      await recap.set({ customer: createMember('Black_Vip', figures) });
      expect(recap.text()).toBe('5.000 Points');
      await recap.set({ hideAvailablePts: true });
      expect(recap.element.children).toHaveLength(0);
      await recap.set({ customer: createMember('Base') });
      expect(recap.text()).toMatch(/^1 of 2 Trips completed Make 2 trips/);
      await recap.set({ customer: stranger });
      expect(recap.text()).toBe('');
    });

    it('shows the figures without words when the content server is off', async () => {
      // An error answer brings no titles: 5.000 stands without the word Points, and no button
      // appears although showBannerBenefits is set.
      getBonusBenefits.mockReturnValue(of(new ErrorApi()));
      const inputs = { customer: createMember('Platinum_Vip', figures), showBannerBenefits: true };
      const recap = await show(LoyaltyPointsRecapComponent, inputs);
      expect(recap.text()).toBe('5.000');
      expect(recap.element.querySelector('button')).toBeNull();
    });

    // The first customer's request is held open by a Subject, while the second customer gets the
    // ordinary answer at once. The late answer must then change nothing.
    it('keeps to the customer who came last', async () => {
      const slow = new Subject<BonusBenefitsPage>();
      // Applies to the first call alone; the next one falls back to the answer set in beforeEach.
      getBonusBenefits.mockReturnValueOnce(slow);
      const recap = await show(LoyaltyPointsRecapComponent, { customer: createMember('Platinum_Vip') });
      expect(recap.text()).toBe('');
      await recap.set({ customer: createMember('Platinum_Vip', figures) });
      slow.next(page);
      slow.complete();
      // Gives a wrongly accepted late answer the time to be rendered before the text is checked.
      await recap.set({});
      expect(recap.text()).toBe('5.000 Points');
    });
  });

  describe('benefits of the levels', () => {
    // One value for each row of the table. In the expected text '2x' and 2 appear as they are and
    // false as a dash, while the rows with true and the empty string come under "Other benefit"
    // with their title alone.
    const values = ['2x', false, 2, true, ''];
    // Puts the table's data straight into the cache, and has to run before show() so that the
    // widget finds it there. The argument becomes the address behind the terms link.
    const publish = (footerTableBody: string) =>
      TestBed.inject(CacheSvc).set(CacheKey.LoyaltyBenefits, {
        levels: ['Member', 'Premium', 'Privilege', 'Platinum', 'Black_Vip'].map((code) => ({
          code,
          amexHolder: false,
          benefits: values.map((value, row) => ({ title: `${code}-${row}`, subtitle: '', value })),
          extrasId: 'x',
        })),
        extras: [
          {
            id: 'x',
            attributes: Object.entries({ footerTableTitle: 'TERMS', footerTableBody }).map(([key, value]) => ({
              key,
              value,
            })),
          },
        ],
      });

    const BACK = '.browse > :first-child';
    const ON = '.browse > :last-child';

    it('lets a customer look through the levels of the category, from the own one', async () => {
      publish('https://www.example.com/terms');
      const table = await show(LoyaltyBenefitsTableComponent, { customer: createMember('Member') });
      // Returns the badge's text and three flags: back, on, and the chip for the customer's own
      // level. A flag is true when no such element carries the class away, so [Member, false,
      // true, true] is the first level, with no way back.
      const shown = () => {
        const [back, on, own] = [BACK, ON, '.tv-chip'].map((part) => !table.element.querySelector(`${part}.away`));
        return [table.element.querySelector('loyalty-badge')?.textContent.trim(), back, on, own];
      };
      expect(table.text()).toContain('Member-0 2x Member-1 - Member-2 2 Other benefit Member-3 Member-4 terms');
      const seen = [shown()];
      // Four taps for three steps: the last one finds the end of the category and must leave the
      // view as it was. Black_Vip is published too but isn't reached, as it belongs to another
      // category.
      for (let step = 0; step < 4; step++) {
        await table.tap(ON);
        seen.push(shown());
      }
      expect(seen).toEqual([
        ['Member', false, true, true],
        ['Premium', true, true, false],
        ['Privilege', true, true, false],
        ['Privilege Plus', true, false, false],
        ['Privilege Plus', true, false, false],
      ]);
      await table.tap(BACK);
      // A new object for a customer of the same level must not throw the view back to the own
      // level; it stays at Privilege, one step before Privilege Plus.
      await table.set({ customer: createMember('Member') });
      expect(shown()[0]).toBe('Privilege');
      await table.tap('.terms');
      expect(createBrowserTab.mock.calls).toEqual([['https://www.example.com/terms']]);
    });

    it('shows a VIP customer the own level only, and opens nothing but web pages', async () => {
      // The address contains a double slash and a host name but has a scheme other than the web's,
      // so the tap must not reach createBrowserTab.
      publish('javascript:alert(1)//example.com');
      const table = await show(LoyaltyBenefitsTableComponent, { customer: createMember('Black_Vip') });
      expect(table.text()).toMatch(/^Black VIP For you .* Black Vip Customer Your level Black_Vip-0/);
      // Both browse buttons are away, since a VIP customer has no other level to go to.
      expect(table.element.querySelectorAll('.browse > .away')).toHaveLength(2);
      await table.tap('.terms');
      expect(createBrowserTab).not.toHaveBeenCalled();
      for (const customer of [stranger, createMember('Base')]) {
        await table.set({ customer });
        expect(table.text()).toBe('');
      }
    });
  });

  describe('offers for the customer', () => {
    // The type's number is part of the text, which tells the cards apart: Voucher reads "offerta
    // 5" and Upgrade "offerta 2".
    const promotion = (type: PromotionType) => ({
      PromotionId: '1',
      PromotionType: type,
      DisplayedTextIta: `offerta ${type}`,
      DisplayedTextEng: `offer ${type}`,
    });
    const { Voucher, Upgrade, Lounge } = PromotionType;

    it('tells the operator once that a voucher was seen', async () => {
      // The spy has to be in place before show(), because the action is dispatched while the
      // widget first renders.
      const dispatch = vi.spyOn(TestBed.inject(Store), 'dispatch');
      const withOffers = (...types: PromotionType[]) =>
        createMember('Black_Vip', {}, { AvailablePromotions: types.map(promotion) });
      const offers = await show(LoyaltyPromotionsCrmComponent, { customer: withOffers(Voucher, Upgrade) });
      // The frame is English and the offers are Italian: the frame follows TranslateService, the
      // offers follow the language in SettingsSvc, which this test leaves alone.
      expect(offers.text()).toMatch(
        /^Hello Giulia, there is an offer for you. offerta 5 Book now Hello .* offerta 2 Book now$/,
      );
      // Two promotions, one call: Upgrade isn't a type to be tracked. The time differs from run to
      // run, so any number will do.
      expect(dispatch.mock.calls).toEqual([
        [TrackCustomerPromotion(CrmPromotionTracking.View, expect.any(Number) as number)],
      ]);
      // A new customer record runs the effect again, but without a voucher it dispatches nothing
      // more.
      await offers.set({ customer: withOffers(Upgrade, Lounge) });
      expect(dispatch).toHaveBeenCalledOnce();
    });

    it('shows the discount of a VIP level where there is no other offer', async () => {
      const discounts = TestBed.inject(VyxVipDiscountSvc);
      const getDiscountByLevel = vi.spyOn(discounts, 'getDiscountByLevel').mockReturnValue(null);
      const offers = await show(LoyaltyPromotionsCrmComponent, { customer: createMember('Member') });
      expect(offers.text()).toBe('');
      // Changed before the next customer is set, because the lookup runs as soon as the level's
      // effect does.
      getDiscountByLevel.mockReturnValue({ level: '', maxPaxCount: 1, promocode: '', contentHtml: '<b>-50%</b>' });
      await offers.set({ customer: createMember('Black_Vip') });
      expect(offers.text()).toContain('-50% Book now');
      expect(getDiscountByLevel.mock.calls).toEqual([['Member'], ['Black_Vip']]);

      // Its text comes in one language.
      const settings = TestBed.inject(SettingsSvc);
      await settings.load();
      await settings.merge({ language: Language.EN });
      await offers.set({});
      // The customer is still the same, so the third lookup comes from the change of language
      // alone.
      expect(getDiscountByLevel).toHaveBeenCalledTimes(3);
    });

    it.each([
      ['the change of a ticket', SessionIntent.EditJourney, Currency.Euro],
      ['a search on a carnet', SessionIntent.BuyTicket, Currency.Carnet],
    ])('lead to a new purchase, also after %s that was given up', async (_, intent, currency) => {
      // Navigation is stubbed, whereas resetBookingState runs for real, since its outcome is what
      // the last line checks.
      const resetToSearchPage = vi.spyOn(TestBed.inject(NavigationHelper), 'resetToSearchPage').mockResolvedValue(true);
      // Leaves behind a session that is either no purchase or not in euros. After the tap it must
      // be a ticket purchase in euros in both cases.
      TestBed.inject(StoreHelper).setBookingIdentity(new BookingIdentity({ intent, currency }));
      const customer = createMember('Member', {}, { AvailablePromotions: [promotion(Upgrade)] });
      const offers = await show(LoyaltyPromotionsCrmComponent, { customer });
      await offers.tap('ion-button');
      expect(resetToSearchPage).toHaveBeenCalledOnce();
      expect(CurrentBookingIdentity.isSessionBuyTicket(Currency.Euro)).toBe(true);
    });
  });

  // The rows follow the price through the widget. No rewards: 800 - 650 leaves 150 to collect.
  // [1000, 500]: the first is covered by 1200. [2500, 1000]: 1300 are missing although the second
  // would be affordable. [NaN, 1300]: the NaN is skipped and 100 are missing. [0]: a price of 0 is
  // accepted. Without a grant the balance appears raw, as 1200 and not 1.200.
  it.each([
    ['Member', 650, [], 'Points & rewards You have reached 650 pt. Tirvo Star, collect 150 more points', true],
    ['Member', 1200, [1000, 500], 'Award ticket You have reached 1.200 pt. Tirvo Star, request', false],
    ['Member', 1200, [2500, 1000], 'Points & rewards You have reached 1200 pt. Tirvo Star, collect 1.300 more', true],
    ['Member', 1200, [NaN, 1300], 'Points & rewards You have reached 1200 pt. Tirvo Star, collect 100 more', true],
    ['Base', 1200, [0], 'Award ticket', false],
  ])('measures the points of a %s with %i by the first reward', async (level, available, prices, text, isDisabled) => {
    getTicketRewardsForCustomer.mockResolvedValue(prices.map((points) => ({ points })));
    const customer = createMember(level, { AvailableLoyaltyPoints: available });
    const recap = await show(LoyaltyRewardsRecapComponent, { customer });
    expect(recap.text()).toContain(text);
    const button = recap.element.querySelector('ion-button');
    // Base gets the explaining button whatever the balance, and it is never disabled in these
    // rows; for Member the button is disabled while points are missing.
    expect(button?.textContent.trim()).toBe(level === 'Base' ? 'How to earn points' : 'Buy with points');
    expect(button?.disabled).toBe(isDisabled);
  });

  it('explains how to earn points, unless the customer has gone on to another page', async () => {
    const nav = TestBed.inject(PageStack);
    const push = vi.spyOn(nav, 'push').mockResolvedValue(true);
    // Without a stubbed value the spy calls the real method, so the tap remembers the true active
    // page.
    const active = vi.spyOn(nav, 'active');
    const answer = {
      MD5checksum: '',
      pages: [{ contents: [{ title: 'How', deeplink_params: 'key=how-to-earn-points' }] }],
    };
    // A Subject lets the test decide when the answer arrives and, as it stays open, send it twice
    // to the same subscription.
    const answers = new Subject<EditorialContentPage>();
    vi.spyOn(TestBed.inject(EditorialSvc), 'getEditorialContent').mockReturnValue(answers);
    getTicketRewardsForCustomer.mockResolvedValue([]);
    const recap = await show(LoyaltyRewardsRecapComponent, { customer: createMember('Base') });
    await recap.tap('ion-button');
    // Set after the tap, so this other page is seen by the comparison on the first answer and not
    // by the call that remembers the page.
    active.mockReturnValueOnce({} as StackView);
    answers.next(answer);
    expect(push).not.toHaveBeenCalled();
    // The one-time value is used up, so the active page matches the remembered one again and the
    // same answer now opens the article.
    answers.next(answer);
    expect(push).toHaveBeenCalledOnce();
  });

  it('shows what the operator sends', async () => {
    const simulator = createSimulator();
    const holder = simulator.accounts.find(({ username }) => username.includes('.conti'));
    // beforeEach has already configured the mocks, so the module is reset first. The new one
    // leaves them out, and the widgets get their data from the simulator.
    TestBed.resetTestingModule().configureTestingModule({
      providers: [provideSimulatedBackEnd(simulator), provideStoreWithEffects(), { provide: PAGE_TABLE, useValue: [] }],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('it'));
    const auth = TestBed.inject(AuthSvc);
    // The storage is set up before the login, as in the banner's spec.
    await auth.setupStorage();
    // Waits until the login has completed; the customer is read from currentInfo after that.
    await lastValueFrom(auth.login(holder ?? null));
    const customer = auth.currentInfo.Agent;
    const recap = await show(LoyaltyPointsRecapComponent, { customer, showBannerBenefits: true });
    const table = await show(LoyaltyBenefitsTableComponent, { customer });
    const rewards = await show(LoyaltyRewardsRecapComponent, { customer });
    // The widgets load their data independently, so the three expectations are repeated until all
    // of them hold in the same round.
    await vi.waitFor(() => {
      expect(recap.text()).toMatch(
        /^12\.800 Punti Tirvo Star .* 4\.800 Punti qualificanti .* Illimitati ingressi rimasti/,
      );
      expect(table.text()).toMatch(
        /^Con la tua carta .* Privilege Titolare carta American Express Il tuo livello Punti/,
      );
      expect(rewards.text()).toMatch(/^Viaggia gratis Hai raggiunto 12\.800 pt\. Tirvo Star/);
    });
  });

  // The case of the note doesn't matter, as CONFERMA shows; an unknown or missing note is treated
  // as a warning.
  it.each([
    ['promozione', 'promotion'],
    ['CONFERMA', 'confirm'],
    ['unknown', 'warning'],
    [undefined, 'warning'],
  ])('shows a notice of the kind "%s"', async (note, css) => {
    // The notice is placed in the cache before the widget is created, so no answer from a server
    // has to be prepared.
    TestBed.inject(CacheSvc).set(CacheKey.LoyaltyCommunication, { pages: [{ description: '<b>News</b>', note }] });
    const notice = await show(LoyaltyCommunicationsComponent);
    // The notice may arrive after the first rendering, hence the wait. The bold tag is rendered as
    // markup, so just its word is found in the text.
    await vi.waitFor(() => expect(notice.text()).toBe('News'));
    expect(notice.element.querySelector('section')?.classList).toContain(css);
  });
});
