/*
 * Renders the cancel confirmation and the sea connection redirect, clicks their buttons and checks
 * what comes out. `open` builds either one with English texts but with a mocked window and browser
 * service. The results are read from the calls that `close` and `createBrowserTab` collect, which
 * the tests share and which are cleared before each of them.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { Language } from '~/config/language';
import { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { IabSvc } from '~/services/ui/iab-svc';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { loadTexts } from '~/services/ui/translations';
import { createJourney, createTicketJourney } from '~/testing/booking-fixtures';
import { CancelTicketConfirmContent } from './cancel-ticket-confirm/cancel-ticket-confirm';
import { SeaConnectionRedirectContent } from './sea-connection-redirect/sea-connection-redirect';

describe('windows of a ticket', () => {
  const close = vi.fn();
  const createBrowserTab = vi.fn();

  // Call it once in a test: TestBed can't be configured again after something was injected from
  // it.
  async function open(window: Type<unknown>, params: object): Promise<HTMLElement> {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: OpenWindow, useValue: { close } },
        { provide: IabSvc, useValue: { createBrowserTab } },
      ],
    });
    const translate = TestBed.inject(TranslateService);
    // Loaded before the component is created, so the first render already has sentences instead of
    // keys.
    translate.setTranslation(Language.EN, await loadTexts(Language.EN));
    translate.use(Language.EN);
    const fixture = TestBed.createComponent(window);
    fixture.componentRef.setInput('params', params);
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  }
  // Line breaks and indents of a template shrink to one blank. A missing element gives undefined,
  // so the comparison fails rather than the helper.
  const textOf = (view: Element | null) => view?.textContent.replace(/\s+/g, ' ').trim();

  beforeEach(() => vi.clearAllMocks());

  const out = createTicketJourney(createJourney('A', ['RMT', 'MC_']));
  const back = createTicketJourney(createJourney('B', ['MC_', 'RMT']));
  const oneWay = new Ticket({ journeyOut: out });
  const roundTrip = new Ticket({ journeyOut: out, journeyIn: back });

  // The scope depends on the journeys compared with the ticket: `out` alone is the entire one-way
  // ticket, but only the outward part of the round trip.
  it.each<[string, string, Ticket, TicketJourney[]]>([
    ['the entire ticket', 'RMTMC_', oneWay, [out]],
    ['the entire ticket', 'RMTMC_', roundTrip, [out, back]],
    ['outward', 'RMTMC_', roundTrip, [out]],
    ['backward', 'MC_RMT', roundTrip, [back]],
  ])('name what is cancelled: %s', async (scope, route, ticket, journeys) => {
    const view = await open(CancelTicketConfirmContent, { journeys, amountFees: 12.5, ticket });
    expect(textOf(view.querySelector('h1'))).toBe(`Are you sure to delete ${scope} ?`);
    expect(textOf(view.querySelector('.route'))).toBe(route);
    // The fee 12.5 is expected with a decimal comma and two digits, although the texts are
    // English.
    expect(textOf(view.querySelector('.fee'))).toContain('12,50');
    // The clicks go in document order. Comparing the whole list of calls also proves that there
    // are just two buttons that close, the refusing one first.
    view.querySelectorAll<HTMLElement>('button, ion-button').forEach((button) => button.click());
    expect(close.mock.calls).toEqual([[false], [true]]);
  });

  it('lead to the partner’s web page and to no other address', async () => {
    const view = await open(SeaConnectionRedirectContent, { redirectUrl: 'https://partner.example.com/pass?x=1' });
    const link = () => view.querySelector<HTMLElement>('ion-footer [target=_blank]');
    link()!.click();
    // One call, with the query of the address intact.
    expect(createBrowserTab.mock.calls).toEqual([['https://partner.example.com/pass?x=1']]);
    expect(close).not.toHaveBeenCalled();
  });

  // A missing or empty address, another scheme and a text that is no address must all leave the
  // footer without a link.
  it.each([undefined, '', 'javascript:alert(1)', '"><img src=x>'])('show no link to %s', async (redirectUrl) => {
    const view = await open(SeaConnectionRedirectContent, { redirectUrl });
    expect(view.querySelector('ion-footer [target=_blank]')).toBeNull();
  });

  it('let a change with a boat go on only when it is accepted', async () => {
    const view = await open(SeaConnectionRedirectContent, {
      isModify: true,
      hydrofoil: true,
      imageEditTicket: '/t.svg',
    });
    expect(textOf(view.querySelector('h1'))).toContain('hydrofoil');
    expect(view.querySelector('img')?.getAttribute('src')).toBe('/t.svg');
    // The elements come in document order, not in the order of the selectors. Of the three clicks
    // only the middle one may accept.
    view.querySelectorAll<HTMLElement>('ion-footer ion-button, tv-window-header button').forEach((one) => one.click());
    expect(close.mock.calls).toEqual([[false], [true], [false]]);
  });
});
