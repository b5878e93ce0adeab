/*
 * Runs three pages against a replaced content service and checks what the reader sees after each
 * visit. The answers lie in `served`, which is looked up at every request, so a test changes them
 * between `leave` and `enter` to play a later visit. A name without an entry fails, while an entry
 * without pages is a success with nothing in it.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { firstValueFrom, of, throwError } from 'rxjs';
import type { EditorialContent, EditorialContentPage } from '~/models/api/content-server-messages';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import type { PageType } from '~/services/ui/navigation/page-table';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { TravelSafelyPage } from '../travel-safely/travel-safely';
import { TirvoConnectionsPage } from './tirvo-connections';
import { TirvoDestinationsPage } from './tirvo-destinations';

/**
 * Each argument becomes one page, so `answer()` has no pages at all.
 */
const answer = (...contents: EditorialContent[][]): EditorialContentPage => ({
  MD5checksum: '',
  pages: contents.map((items) => ({ title: 'Trains', contents: items })),
});
const items = (...titles: string[]) => titles.map((title) => ({ title }));
/**
 * Restricted to loyalty members, so a guest must not see these two.
 */
const members = items('Milano', 'Bari').map((item) => ({ ...item, restrictions: ['loyalty'] }));

describe('The pages about destinations, connections and safe travel', () => {
  const getEditorialContent = vi.fn<(name: string) => Observable<EditorialContentPage>>();
  const createBrowserTab = vi.fn();
  let served: Partial<Record<string, EditorialContentPage>>;

  beforeEach(async () => {
    // The reset also drops the implementation, which is why it is set again here.
    getEditorialContent.mockReset().mockImplementation((name) => {
      const page = served[name];
      return page ? of(page) : throwError(() => new Error('off'));
    });
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: EditorialSvc, useValue: { getEditorialContent } },
        { provide: IabSvc, useValue: { createBrowserTab } },
      ],
    });
    // The expected texts are English, so the language has to be loaded before a page is shown.
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  it.each<[PageType, string[]]>([
    [TirvoDestinationsPage, ['destinazioni-a', 'destinazioni-b']],
    [TirvoConnectionsPage, ['connessioni-a', 'connessioni-b']],
    [TravelSafelyPage, ['travel-safely']],
  ])('show three items and, at a tap, all that are for the reader: %o', async (type, names) => {
    const [first, ...others] = names;
    // Five items, of which a guest may see three.
    served = { [first]: answer([...members, ...items('Roma', 'Napoli', 'Torino')]) };
    others.forEach((name) => (served[name] = answer()));
    const page = await showPage(type);
    // One request for each name, in the order of the names.
    expect(getEditorialContent.mock.calls.flat()).toEqual(names);
    expect(page.text('h3')).toBe('Roma Napoli Torino');
    // Three items fit without the button; it is there only when something is held back.
    expect(page.find('show-all ion-button, editorial-entry.tv-card')).toHaveLength(0);

    // The reader is looked up when the page comes into view, so the change shows only after the
    // next `enter`.
    vi.spyOn(TestBed.inject(AuthSvc), 'isAnonymousUser').mockReturnValue(false);
    page.leave();
    page.enter();
    expect(page.text('h3')).toBe('Milano Bari Roma');
    // The number counts all five items, not the two still hidden.
    expect(page.text('show-all > ion-button')).toBe('Show all (5)');
    page.tap('show-all > ion-button');
    expect(page.text('h3')).toBe('Milano Bari Roma Napoli Torino');
    expect(page.find('show-all > ion-button')).toHaveLength(0);
    // The focus moves to the first of the items just revealed, the fourth, so that a keyboard user
    // goes on from there.
    expect(document.activeElement?.textContent).toContain('Napoli');

    // Four items would be cut to three again if the page forgot that the reader had opened the
    // list.
    served[first] = answer(items('Roma', 'Napoli', 'Torino', 'Bari'));
    page.leave();
    page.enter();
    expect(page.text('h3')).toBe('Roma Napoli Torino Bari');
  });

  it('lists what goes on from there, and leads to it', async () => {
    const action = {
      deeplink_type: 'External',
      deeplink_params: 'https://www.example.com/bus|#|x',
      deeplink_name: 'Go',
    };
    // The upper page is absent. The lower one has an item with a title and one with an action
    // alone, which adds no heading.
    served = { 'destinazioni-a': answer(), 'destinazioni-b': answer([{ title: 'Cortina', ...action }, action]) };
    const page = await showPage(TirvoDestinationsPage);
    expect(page.text('h2, h3')).toBe('Trains Cortina');
    const buttons = page.find('editorial-entry ion-button');
    const names = () =>
      buttons.map(({ shadowRoot }) => shadowRoot?.querySelector('button')?.getAttribute('aria-label'));
    // The inner button is rendered later, inside the shadow root, hence the waiting. The title is
    // part of the label only where there is one.
    await vi.waitFor(() => expect(names()).toEqual(['Go: Cortina', 'Go']));
    page.tap('editorial-entry ion-button');
    // Only what stands before the first `|#|` is opened.
    expect(createBrowserTab.mock.calls).toEqual([['https://www.example.com/bus']]);
  });

  it('keeps what it shows under the failure of one of its requests', async () => {
    served = { 'connessioni-a': answer(items('Roma')), 'connessioni-b': answer(items('Matera')) };
    const page = await showPage(TirvoConnectionsPage);
    // From here on this request fails, while the other still succeeds.
    delete served['connessioni-b'];
    page.leave();
    page.enter();
    expect(page.text('full-screen-loader')).toContain('The page New connections');
    // The joined request fails as a whole, so the content of both parts stays beside the message.
    expect(page.text('h3')).toBe('Roma Matera');
  });

  // The last column is what remains on view: the destinations are cleared, but the page on safe
  // travel keeps its item.
  it.each<[PageType, string, string]>([
    [TirvoDestinationsPage, 'destinazioni-a', ''],
    [TravelSafelyPage, 'travel-safely', 'Roma'],
  ])('follow the operator when its page is gone, each in its way: %o', async (type, name, left) => {
    served = { [name]: answer(items('Roma')), 'destinazioni-b': answer() };
    const page = await showPage(type);
    // A success without pages, unlike a failure.
    served[name] = answer();
    page.leave();
    page.enter();
    expect(page.text('h3')).toBe(left);
  });
});
