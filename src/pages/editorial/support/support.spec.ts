/*
 * Runs SupportPage, and FaqPage for its texts, with mocked questions, browser and navigation. The
 * mocks live as long as the suite, so their calls are cleared and the questions set anew before
 * each test; a test then changes an answer for the requests that follow. Searches go through the
 * real field and button, and so through the page's own checks.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, Observable, of, throwError } from 'rxjs';
import type { EditorialPage, FaqItem } from '~/models/api/content-server-messages';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { FaqPage } from './faq';
import { SupportPage } from './support';

const faq = (question: string, ...categories: string[]): FaqItem => ({ question, answer: `${question}!`, categories });
const FAQS = [faq('Change', 'Tickets'), faq('Dog', 'On board', 'Tickets'), faq('Wi-Fi', 'On board')];

describe('SupportPage', () => {
  const push = vi.fn((..._: unknown[]) => Promise.resolve(true));
  const createBrowserTab = vi.fn();
  const getFaq = vi.fn();
  let support: Partial<EditorialPage>;
  let page: ShownPage;

  beforeEach(async () => {
    vi.clearAllMocks();
    getFaq.mockReturnValue(of({ faqs: FAQS }));
    // The mocked service reads this variable when it is called, so a test can change the address
    // until the page is shown.
    support = { title: 'Call us', deeplink_params: 'https://www.example.com/form?a=1+2~3' };
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: IabSvc, useValue: { createBrowserTab } },
        { provide: EditorialSvc, useValue: { getFaq, getEditorialContent: () => of({ pages: [support] }) } },
      ],
    });
    Object.assign(TestBed.inject(PageStack), { push });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  // The input event and the tick bring the word into the form before the button is tapped.
  const search = (word: string) => {
    const [input] = page.find<HTMLInputElement>('input');
    input.value = word;
    input.dispatchEvent(new Event('input'));
    TestBed.tick();
    page.tap('form ion-button');
  };

  it('hands the questions of a category over, whatever was searched for', async () => {
    page = await showPage(SupportPage);
    expect(page.text('.tv-list .tv-row')).toMatch(/^Tickets On board/);
    getFaq.mockReturnValue(of({ faqs: [] }));
    search('nothing');
    page.tap('.tv-list .tv-row', 1);
    // Dog and Wi-Fi belong to On board, and they still arrive after a search that found nothing.
    expect(push).toHaveBeenCalledWith('FaqPage', { category: 'On board', faqs: FAQS.slice(1) });
  });

  it('shows the questions of a category as they were written, markup too', async () => {
    page = await showPage(FaqPage, { category: 'Tickets', faqs: [faq('Can I <b>change</b>?')] });
    expect(page.text('editorial-fold .body')).toBe('Can I <b>change</b>?!');
  });

  it('searches once for a word, and again for one whose search has failed or was left', async () => {
    page = await showPage(SupportPage);
    // Clears the request made while the page was read, so that searches alone are counted below.
    getFaq.mockClear().mockReturnValue(of({ faqs: Array.from({ length: 6 }, (_, index) => faq(`Dog ${index}`)) }));
    search('do');
    expect(getFaq).not.toHaveBeenCalled();
    search(' dog ');
    // Trimmed, the word before was already dog, so this one is not sent again.
    search('dog');
    expect(getFaq.mock.calls).toEqual([[{ searchterm: 'dog' }]]);
    expect(page.find('faq-list editorial-fold')).toHaveLength(5);
    page.tap('show-all ion-button');
    expect(page.find('faq-list editorial-fold')).toHaveLength(6);

    getFaq.mockReturnValue(throwError(() => new Error()));
    search('cat');
    expect(page.text('faq-list')).toBe('');
    expect(page.text('[role=alert]')).toBe('The search did not work. Please try again.');
    // Never answers, so the search is still running when the page is left, and leaving has to end
    // it.
    getFaq.mockReturnValue(new Observable());
    search('cat');
    expect(page.text('faq-list')).toContain('cat');
    page.leave();
    page.enter();
    getFaq.mockReturnValue(of({ faqs: [faq('Cat')] }));
    search('cat');
    expect(page.text('faq-list')).toContain('Results for “cat” Cat');
    // One search for dog and three for cat: failed, abandoned and answered. Entering again added
    // none.
    expect(getFaq).toHaveBeenCalledTimes(4);
  });

  it.each([
    ['https://www.example.com/form?a=1+2~3', 1],
    ['javascript:alert(1)', 0],
    [undefined, 0],
  ])('opens the form for complaints at %s', async (address, count) => {
    support.deeplink_params = address;
    page = await showPage(SupportPage);
    page.tap('section:last-of-type .tv-row');
    expect(createBrowserTab.mock.calls).toEqual(Array.from({ length: count }, () => [address]));
  });
});
