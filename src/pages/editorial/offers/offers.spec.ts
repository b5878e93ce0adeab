/*
 * Runs the pages built on OffersScreen against a mocked EditorialSvc and checks what they request,
 * which cards they show and which of them a link opens. Every test starts from the same four
 * offers, and a single test may queue another answer before showing the page. Leaving and entering
 * go through the same page, so what an earlier visit left behind counts in the later checks.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { firstValueFrom, NEVER, of, throwError } from 'rxjs';
import type { EditorialContentPage } from '~/models/api/content-server-messages';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { DomHelper } from '~/services/ui/dom-helper';
import type { PageType } from '~/services/ui/navigation/page-table';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { OffersPage } from './offers';
import { OffersVuskoPage } from './offers-vusko';
import { OrvantisPage } from './orvantis';
import { TirvoGoPage } from './tirvo-go';

/**
 * The first offer is restricted and also carries the key, so it becomes the first match once the
 * reader may see it. The last two both contain key=summer in lower case, which shows that the
 * first match wins.
 */
const offers: EditorialContentPage = {
  MD5checksum: '',
  pages: [
    {
      contents: [
        { title: 'Members', deeplink_params: 'https://www.example.com/|#|key=summer', restrictions: ['loyalty'] },
        { title: 'Winter', note: '<p>Snow</p>', deeplink_params: 'key=winter', deeplink_type: 'home' },
        { title: 'Summer', description: '<b onclick="x()">Sun</b>', deeplink_params: 'adt=2&key=Summer' },
        { title: 'Summer again', deeplink_params: 'content-key=summer' },
      ],
    },
  ],
};

describe('The pages of offers', () => {
  const getEditorialContent = vi.fn<(name: string) => Observable<EditorialContentPage>>();
  const scrollContent = vi.spyOn(DomHelper, 'ScrollContent');

  beforeEach(async () => {
    getEditorialContent.mockReset().mockReturnValue(of(offers));
    scrollContent.mockReset();
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: EditorialSvc, useValue: { getEditorialContent } },
      ],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  const link = (values: Partial<Record<'ctx' | 'content-key', string>>) => ({
    deeplinkParams: Object.entries(values).map(([type, value]) => ({ type, value })),
  });
  // Gives the headings of the open cards joined by a space, or an empty text when none is open.
  const openCards = (page: ShownPage) => page.text('section.ad-collapse-in h2');
  // The tick renders the page and with it runs the callback that OffersScreen leaves for after the
  // next render.
  const again = (page: ShownPage) => {
    page.leave();
    page.enter();
    TestBed.tick();
  };

  // In the fourth row the page's own ctx, all, wins over loyalty in the link, so the ordinary
  // offers are requested.
  it.each<[string, PageType, object | undefined, string, string]>([
    ['offers', OffersPage, undefined, 'offerte', 'Offers'],
    ['offers that a link asks for', OffersPage, link({ 'content-key': 'x' }), 'offerte', 'Offers'],
    ['of the programme', OffersPage, link({ ctx: 'LOYALTY' }), 'offerte-loyalty', 'Tirvo Star offers'],
    ['of the opener, not of the link', OffersPage, { ctx: 'all', ...link({ ctx: 'loyalty' }) }, 'offerte', 'Offers'],
    ['Vusko', OffersVuskoPage, undefined, 'offerte-vusko', 'Vusko'],
    ['Tirvo GO', TirvoGoPage, undefined, 'tirvo-go', 'Tirvo GO services'],
    ['Orvantis', OrvantisPage, undefined, 'orvantis', 'Orvantis'],
  ])('show the content of their own: %s', async (_, type, params, name, heading) => {
    const page = await showPage(type, params);
    expect(getEditorialContent.mock.calls).toEqual([[name]]);
    expect(page.text('ion-title')).toBe(heading);
    // Members is absent because the reader of this test does not meet its restriction.
    expect(page.text('h2')).toBe('Winter Summer Summer again');
    expect(openCards(page)).toBe('');
  });

  it.each([OffersPage, TirvoGoPage, OrvantisPage])(
    'open the first card with the key of the link among those for the reader, each time: %o',
    async (type) => {
      const page = await showPage(type, link({ [DeepLinkParam.ContentToShowByKey]: 'SUMMER' }));
      expect(openCards(page)).toBe('Summer');
      expect(scrollContent).toHaveBeenCalledTimes(1);
      expect(page.element.querySelector('section.ad-collapse-in')?.contains(document.activeElement)).toBe(true);

      // On the second visit Members is shown, stands first and matches, so it opens; Summer is
      // still open from the first visit.
      vi.spyOn(TestBed.inject(AuthSvc), 'isAnonymousUser').mockReturnValue(false);
      again(page);
      expect(openCards(page)).toBe('Members Summer');
      expect(scrollContent).toHaveBeenCalledTimes(2);
    },
  );

  it('open nothing for an unknown key, and none on the Vusko page', async () => {
    expect(openCards(await showPage(OffersPage, link({ 'content-key': 'autumn' })))).toBe('');
    // The same key opens a card on the other pages, so the empty result comes from opensByKey.
    expect(openCards(await showPage(OffersVuskoPage, link({ 'content-key': 'summer' })))).toBe('');
    expect(scrollContent).not.toHaveBeenCalled();
  });

  it('offer more and an action only where there is some, and make markup safe', async () => {
    const page = await showPage(OffersPage);
    // Winter has a note and an action and so two parts; the two Summer cards have neither.
    const parts = page.find('editorial-fold').map((card) => [...card.querySelectorAll('.tv-split > *')].length);
    expect(parts).toEqual([2, 0, 0]);
    expect(page.find('b').map(({ outerHTML }) => outerHTML)).toEqual(['<b>Sun</b>']);
  });

  it('say that there is nothing to show until a later entry succeeds, and drop what comes after leaving', async () => {
    getEditorialContent.mockReturnValueOnce(throwError(() => new Error('off')));
    const page = await showPage(OffersPage);
    expect(page.text('full-screen-loader')).toContain('The page Offers');
    // This answer never comes, so the message of the failed first visit has to stay until the
    // third visit gets the default offers.
    getEditorialContent.mockReturnValueOnce(NEVER);
    again(page);
    expect(page.text('full-screen-loader')).toContain('The page Offers');
    again(page);
    expect(page.text('full-screen-loader')).toBe('');
    expect(page.find('editorial-fold')).toHaveLength(3);
  });
});
