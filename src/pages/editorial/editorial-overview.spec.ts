/*
 * Tests the overview pages of the operator's content and the page that shows one of their items in
 * full. Each content name is answered from `answers` or, without an entry there, with a default
 * page that bears the name in its title. Leaving and entering a page again shows when it asks
 * anew: after a change of language or an unfinished reading, but not after an answer or a failure.
 * Opened items, browser tabs and reports are caught by mocks and compared as whole calls.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { firstValueFrom, NEVER, of, Subject, throwError } from 'rxjs';
import type { EditorialContent, EditorialContentPage, EditorialPage } from '~/models/api/content-server-messages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { PlatformInfo } from '~/services/device/platform-info';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import type { PageType } from '~/services/ui/navigation/page-table';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { AmexPage } from './amex/amex';
import { EditorialContentDetailPage } from './content-detail/content-detail';
import { FidelityProgramPage } from './fidelity-program/fidelity-program';
import { TirvoLivePage } from './tirvo-live/tirvo-live';
import { TirvostarCorporatePage } from './tirvostar-corporate/tirvostar-corporate';
import { TravellingTirvoPage } from './travelling-tirvo/travelling-tirvo';

/**
 * The `anonymous_only` in the parameters marks the action as one for guests.
 */
const signUp = { deeplink_type: 'customer-upsert', deeplink_params: 'x=1&anonymous_only', deeplink_name: 'Sign up' };
const toWeb = {
  deeplink_type: 'External',
  deeplink_params: 'https://www.example.com/a|#|key=b',
  deeplink_name: 'Look',
};

/**
 * The tests read as a guest unless they say otherwise. The first two items are then for the reader
 * and the third is not, so its presence tells a whole section from a filtered one.
 */
const contents: EditorialContent[] = [
  { title: 'FOR all', note: 'Note', analytics: 'x=all' },
  { title: 'For guests', restrictions: ['anonymous'], ...signUp },
  { title: 'For nobody', restrictions: ['loyalty-premium-amex'] },
];
const answer = (page: EditorialPage): EditorialContentPage => ({ MD5checksum: '', pages: [page] });

describe('Pages whose items open on a page of their own', () => {
  // Looked up at each request, so an entry set between two visits counts from the next one.
  const answers: Partial<Record<string, Observable<EditorialContentPage>>> = {};
  const getEditorialContent = vi.fn((name: string) => {
    // The page itself also carries the sign-up action, besides the one on its second item.
    return answers[name] ?? of(answer({ pagename: name, title: `Title ${name}`, contents, ...signUp }));
  });
  const push = vi.fn<(page: string, params: object) => Promise<boolean>>();
  const createBrowserTab = vi.fn();
  const isAnonymousUser = vi.fn<() => boolean>();
  const setCurrentScreen = vi.fn<AnalyticsSvc['setCurrentScreen']>();
  const trackEventTirvoLiveClick = vi.fn<AnalyticsSvc['trackEventTirvoLiveClick']>();

  // Raises its error anew for each subscriber, so several tests can use it.
  const failure = throwError(() => new Error('out of reach'));

  beforeEach(async () => {
    // The object is shared by all tests, so the entries of the last one have to go.
    for (const name of Object.keys(answers)) delete answers[name];
    // Clears the recorded calls but keeps the implementations, on which `getEditorialContent`
    // depends.
    vi.clearAllMocks();
    // Clearing does not undo a return value, and one test turns this to false.
    isAnonymousUser.mockReturnValue(true);
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: EditorialSvc, useValue: { getEditorialContent } },
        { provide: IabSvc, useValue: { createBrowserTab } },
      ],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
    vi.spyOn(TestBed.inject(PageStack), 'push').mockImplementation(push as PageStack['push']);
    // Passes each call on to the mock, so a test can change the reader while a page is open.
    vi.spyOn(TestBed.inject(AuthSvc), 'isAnonymousUser').mockImplementation(isAnonymousUser);
    const analyticsSvc = TestBed.inject(AnalyticsSvc);
    vi.spyOn(analyticsSvc, 'setCurrentScreen').mockImplementation(setCurrentScreen);
    vi.spyOn(analyticsSvc, 'trackEventTirvoLiveClick').mockImplementation(trackEventTirvoLiveClick);
  });

  // The columns are the heading, the rows of all lists and the titles of all folds, in order of
  // appearance. 'For nobody' appears where a section is shown whole: both lists of the travel page
  // have it, but only the second list of the loyalty page.
  it.each<[string, PageType, string[], string[]]>([
    ['Tirvo Live', TirvoLivePage, ['FOR all', 'For guests'], []],
    [
      'Travel with Tirvo',
      TravellingTirvoPage,
      ['FOR all', 'For guests', 'For nobody', 'FOR all', 'For guests', 'For nobody'],
      ['FOR all', 'For guests', 'For nobody'],
    ],
    [
      'Loyalty programme',
      FidelityProgramPage,
      ['FOR all', 'For guests', 'FOR all', 'For guests', 'For nobody'],
      ['FOR all', 'For guests', 'For nobody'],
    ],
    [
      'Tirvo American Express credit card',
      AmexPage,
      ['FOR all', 'For guests'],
      ['FOR all', 'For guests', 'For nobody'],
    ],
    [
      'Tirvo Star Corporate',
      TirvostarCorporatePage,
      ['FOR all', 'For guests'],
      ['FOR all', 'For guests', 'FOR all', 'For guests'],
    ],
  ])('show each section to whom it is for: %s', async (heading, type, rows, folds) => {
    const page = await showPage(type);
    expect(page.text('ion-title')).toBe(heading);
    // One entry for each element, so a row too many or out of order fails as well.
    const texts = (selector: string) => page.find(selector).map(({ textContent }) => textContent.trim());
    expect(texts('editorial-list b')).toEqual(rows);
    expect(texts('editorial-fold h2')).toEqual(folds);
  });

  it('ask once, but again when the traveller left before the answer', async () => {
    // Answers only when told to, which leaves time to go away first.
    const late = new Subject<EditorialContentPage>();
    answers['tirvo-live'] = late;
    const page = await showPage(TirvoLivePage);
    expect(page.find('tv-skeleton')).toHaveLength(1);
    page.leave();
    // Leaving has ended the subscription, so this answer is neither shown nor counted as read.
    late.next(answer({ contents }));
    late.complete();
    delete answers['tirvo-live'];
    page.enter();
    expect(page.text('h2')).toContain('Title tirvo-live');
    page.leave();
    page.enter();
    // The first request was cut off and the second answered. The last visit finds the content
    // already read in this language and adds none.
    expect(getEditorialContent).toHaveBeenCalledTimes(2);
  });

  it('ask again in another language, until there is an answer', async () => {
    const page = await showPage(TirvoLivePage);
    page.leave();
    await firstValueFrom(TestBed.inject(TranslateService).use('it'));
    // Neither answers nor fails, so the reading in the new language is still open when the page is
    // left.
    answers['tirvo-live'] = NEVER;
    page.enter();
    page.leave();
    answers['tirvo-live'] = of(answer({ title: 'On board', contents }));
    page.enter();
    expect(page.text('h2')).toContain('On board');
    page.leave();
    page.enter();
    // One in English, one without an answer and one that was answered; the fourth visit asks
    // nothing.
    expect(getEditorialContent).toHaveBeenCalledTimes(3);
  });

  it('ask again in another language, the part of the partner card too', async () => {
    const page = await showPage(FidelityProgramPage);
    page.leave();
    // Forgets the requests of the first visit, so that only those after the change of language are
    // compared.
    vi.clearAllMocks();
    await firstValueFrom(TestBed.inject(TranslateService).use('it'));
    page.enter();
    // Sorted, because the set of names matters here and not their order.
    expect(getEditorialContent.mock.calls.flat().sort()).toEqual(['a', 'b', 'c'].map((x) => `programma-fedelta-${x}`));
  });

  // Each name is just one of several parts, and its failure is enough to leave the page without
  // content.
  it.each<[PageType, string]>([
    [TravellingTirvoPage, 'viaggiare-tirvo-b'],
    [FidelityProgramPage, 'programma-fedelta-b'],
    [TirvostarCorporatePage, 'programma-corporate-c'],
  ])('show nothing when a part is out of reach, and do not ask again: %o', async (type, name) => {
    answers[name] = failure;
    const page = await showPage(type);
    expect(page.find('editorial-welcome, editorial-fold')).toEqual([]);
    expect(page.text('full-screen-loader')).toContain('is not available');
    // The pages differ in their number of requests, so the count before the second visit is the
    // measure. A failure counts as read in this language.
    const { length } = getEditorialContent.mock.calls;
    page.leave();
    page.enter();
    expect(getEditorialContent).toHaveBeenCalledTimes(length);
  });

  it('leave out what the operator has nothing for', async () => {
    // A success without a page: only this section is left out, whereas a failure would take the
    // whole content away.
    answers['viaggiare-tirvo-b'] = of({ MD5checksum: '', pages: [] });
    const page = await showPage(TravellingTirvoPage);
    expect([page.find('editorial-list').length, page.find('editorial-folds').length]).toEqual([2, 0]);
  });

  it.each<[PageType, string[]]>([
    [TirvoLivePage, ['tirvo-live']],
    [TravellingTirvoPage, ['a', 'b', 'c'].map((part) => `viaggiare-tirvo-${part}`)],
    [FidelityProgramPage, ['a', 'b', 'c'].map((part) => `programma-fedelta-${part}`)],
  ])('say when the operator has taken them away, and lead on: %o', async (type, names) => {
    // Every part is empty here, which gets a message of its own instead of a page without
    // sections.
    for (const name of names) answers[name] = of({ MD5checksum: '', pages: [] });
    const page = await showPage(type);
    expect(page.text('full-screen-loader')).toMatch(/is no longer available\. ?Go to Buy ticket/);
  });

  it("show what is there of the card's page, as it comes", async () => {
    const late = new Subject<EditorialContentPage>();
    // One part fails while the other is still open, so the failure comes first.
    Object.assign(answers, { 'amex-a': late, 'amex-b': failure });
    const page = await showPage(AmexPage);
    late.next(answer({ title: 'Welcome', contents: [] }));
    late.complete();
    page.leave();
    page.enter();
    // The welcome has come despite the failure of the other part, and it outlasts a second visit.
    expect(page.find('editorial-welcome')).toHaveLength(1);
    expect(page.find('editorial-list')).toEqual([]);
    expect(page.text('full-screen-loader')).not.toContain('is not available');

    // The other part still fails, so a new page gets nothing at all, and only then is there the
    // message.
    answers['amex-a'] = failure;
    const empty = await showPage(AmexPage);
    expect(empty.text('full-screen-loader')).toContain('is not available');
  });

  // The content is not read again on the second visit, but whether the reader is a guest is looked
  // up at every `enter`, before the page decides about reading.
  it('offer the sign-up until the traveller has an account', async () => {
    const page = await showPage(FidelityProgramPage);
    expect(page.text('editorial-welcome ion-button')).toBe('Sign up');
    isAnonymousUser.mockReturnValue(false);
    page.leave();
    page.enter();
    expect(page.find('editorial-welcome ion-button')).toEqual([]);
  });

  it('open an item and report it', async () => {
    const reader = { isTablet: TestBed.inject(PlatformInfo).isTablet, isAnonymous: true };
    // A function, because the last call changes with each tap. Index 0 is the page, index 1 its
    // parameters.
    const opened = () => push.mock.lastCall;

    const live = await showPage(TirvoLivePage);
    live.tap('editorial-list button', 0);
    // The plain item is opened without the rule and the sign-up item below with it.
    expect(opened()?.[1]).toEqual({
      content: expect.objectContaining(contents[0]),
      ...reader,
      applyCTAVisibilityRule: false,
    });
    live.tap('editorial-list button', 1);
    expect(opened()?.[1]).toMatchObject({ applyCTAVisibilityRule: true });
    // Two taps but one report: the second item has no `analytics` text.
    expect(trackEventTirvoLiveClick.mock.calls).toEqual([['x=all']]);

    const travelling = await showPage(TravellingTirvoPage);
    travelling.tap('editorial-list button', 0);
    // Neither the reader nor the rule is handed over here, so the page of the item falls back to
    // its defaults and shows the button to everybody.
    expect(opened()).toEqual(['EditorialContentDetailPage', { content: contents[0], isTablet: reader.isTablet }]);
    // The first list has the rows 0 to 2, so 3 is the first row of the second list.
    travelling.tap('editorial-list button', 3);
    const programme = await showPage(FidelityProgramPage);
    programme.tap('editorial-list button', 0);
    // The placeholder stays in the screen name and the title goes beside it. The loyalty page
    // changes the case of the title, from 'FOR all' to 'For All'. Tirvo Live adds nothing here, as
    // it reports its taps by its own event.
    expect(setCurrentScreen.mock.calls).toEqual([
      [{ screenName: 'Editoriali – Tirvo – {{CONTENT}}', contentName: 'FOR all' }],
      [{ screenName: 'Editoriali – Tirvo – In stazione - {{CONTENT}}', contentName: 'FOR all' }],
      [{ screenName: 'Editoriali - Programma Fedeltà - {{CONTENT}}', contentName: 'For All' }],
    ]);
    programme.tap('loyalty-promo-amex button', 1);
    expect(opened()?.[0]).toBe('AmexPage');
  });

  it('follow the button of the portal and report it', async () => {
    // There are no items, so both the action and the report come from the page itself.
    answers['tirvo-live'] = of(answer({ contents: [], ...toWeb, analytics: 'x=portal' }));
    const page = await showPage(TirvoLivePage);
    page.tap('ion-button');
    // The part from `|#|` on is cut off.
    expect(createBrowserTab.mock.calls).toEqual([['https://www.example.com/a']]);
    expect(trackEventTirvoLiveClick.mock.calls).toEqual([['x=portal']]);
  });

  describe('An item in full', () => {
    // Only the first case hides an action that exists: the rule is on, the reader is no guest and
    // the action is for guests. In the fourth the reader counts as no guest by default, but the
    // action lacks the mark. In the last the rule would allow a button, yet there is nothing to
    // put on it.
    it.each([
      ['a customer is not asked to sign up', { applyCTAVisibilityRule: true, isAnonymous: false }, signUp, false],
      ['a guest is', { applyCTAVisibilityRule: true, isAnonymous: true }, signUp, true],
      ['the opener has not asked for the rule', {}, signUp, true],
      ['the action is for everybody', { applyCTAVisibilityRule: true }, toWeb, true],
      ['there is no action', {}, {}, false],
    ])('has its button or not: %s', async (_, params, action, isShown) => {
      const content = { title: 'Cinema', description: '<p onclick="x()">Films</p>', ...action };
      const page = await showPage(EditorialContentDetailPage, { content, ...params });
      expect(page.find('ion-button').length > 0).toBe(isShown);
      // The paragraph is kept, but its `onclick` must be gone.
      expect(page.find('article p')[0].outerHTML).toBe('<p>Films</p>');
    });

    // An opener that says nothing about the device gets the picture for phones.
    it.each([
      [true, 'tablet'],
      [undefined, 'phone'],
    ])('has the picture that its opener asks for: %s', async (isTablet, picture) => {
      const content = { img_smartphone_b64: 'data:,phone', img_tablet_b64: 'data:,tablet' };
      const page = await showPage(EditorialContentDetailPage, { content, isTablet });
      expect(page.find<HTMLImageElement>('editorial-picture img')[0].src).toBe(`data:,${picture}`);
    });

    // Without parameters the input falls back to an empty object, so there is no item and the
    // template leaves out the article.
    it('is a header alone without one', async () => {
      const page = await showPage(EditorialContentDetailPage);
      expect(page.find('article')).toEqual([]);
    });
  });
});
