/*
 * Checks that partner content follows who is logged in, that a late answer is dropped, and that a
 * tap ends in the partner's page with the customer's number. One test runs through it all in
 * order: a guest's answer, a change of language, a login, two answers in reverse, then the tap.
 * The requests are recorded with their names, so the test can answer each by its position.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { ReplaySubject, Subject } from 'rxjs';
import type { EditorialContentPage } from '~/models/api/content-server-messages';
import { Agent } from '~/models/customer/agent';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { IabSvc } from '~/services/ui/iab-svc';
import { Windows } from '~/services/ui/overlays/windows';
import { PartnerRedirectCompComponent } from './partner-redirect-comp';

describe('PartnerRedirectCompComponent', () => {
  it('offers what fits who travels, and drops an answer that comes too late', async () => {
    const notifier = new ReplaySubject<Agent | null>(1);
    // The AuthSvc stub holds this very object, so setting Agent on it logs the customer in for the
    // component too.
    const session = { Agent: null as Agent | null };
    const asked: [name: string, answer: Subject<EditorialContentPage>][] = [];
    const setCurrentScreen = vi.fn(() => Promise.resolve());
    const createBrowserTab = vi.fn();
    // Stands in for a window that closes at once and gives back the content it was opened with,
    // which lets the redirect go on.
    const open = vi.fn((_name: string, { editorialContent }: { editorialContent: unknown }) =>
      Promise.resolve({ closed: Promise.resolve(editorialContent) }),
    );
    const getEditorialContent = (name: string) => {
      const answer = new Subject<EditorialContentPage>();
      asked.push([name, answer]);
      return answer;
    };
    await TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: EditorialSvc, useValue: { getEditorialContent } },
        { provide: AnalyticsSvc, useValue: { setCurrentScreen } },
        { provide: IabSvc, useValue: { createBrowserTab } },
        { provide: DeepLinker, useValue: {} },
        { provide: Windows, useValue: { open } },
        {
          provide: AuthSvc,
          useValue: {
            notifier,
            currentInfo: session,
            isAnonymousUser: () => !session.Agent,
            isCustomerLogged: () => !!session.Agent,
          },
        },
      ],
    }).compileComponents();
    const fixture = TestBed.createComponent(PartnerRedirectCompComponent);
    const view = fixture.nativeElement as HTMLElement;
    // Settles the request at that position, with one offer for everybody and one for guests.
    const answer = async (position: number, title: string) => {
      const contents = [
        {
          title: 'Rent a car',
          deeplink_type: 'External',
          deeplink_params: 'https://www.example.com/?id=[codice-utente]',
        },
        { title: 'For guests', restrictions: ['anonymous'] },
      ];
      asked[position][1].next({ MD5checksum: '', pages: [{ title, contents }] });
      await fixture.whenStable();
    };

    await answer(0, 'On the way');
    expect(view.textContent).toContain('For guests');

    // Makes request 1 while nobody is logged in, so it still asks for "tirvo-go".
    TestBed.inject(TranslateService).use('en');
    session.Agent = new Agent({ CustomerId: '77' });
    // The customer has to be in the session before this: the notice sets off request 2, which asks
    // for "partner".
    notifier.next(session.Agent);
    await answer(2, 'Partners');
    // Request 1 answers after request 2, so its title must not replace "Partners".
    await answer(1, 'On the way');
    expect(asked.map(([name]) => name)).toEqual(['tirvo-go', 'tirvo-go', 'partner']);
    expect(view.querySelector('h2')?.textContent).toBe('Partners');
    expect(view.textContent).not.toContain('For guests');

    view.querySelector('button')?.click();
    // The tap passes through the promises of the window first, hence the waiting. [codice-utente]
    // has become 77.
    await vi.waitFor(() => expect(createBrowserTab).toHaveBeenCalledWith('https://www.example.com/?id=77'));
    // Two calls with one argument each: the offer's title in capitals, then the redirect to the
    // outside.
    expect(setCurrentScreen.mock.calls.flat()).toMatchObject([
      { contentName: 'RENT A CAR' },
      { contentName: 'Redirect esterno - Partner Rent a car' },
    ]);
  });
});
