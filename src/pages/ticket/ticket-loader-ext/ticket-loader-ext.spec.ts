import { TestBed } from '@angular/core/testing';
import { ErrorCode } from '~/models/api/error-code';
import type { Ticket } from '~/models/ticket/ticket';
import type { DeepLinkParamItem } from '~/models/ui/deep-link';
import { DeepLinkCustomAction, DeepLinkParam } from '~/models/ui/deep-link';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { hurry } from '~/testing/hurry';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { Traveller } from '~/testing/traveller';
import type { Fault } from '../../../../simulator/frame/faults';
import type { Simulator } from '../../../../simulator/simulator';
import { createSimulator } from '../../../../simulator/simulator';
import { TicketLoaderExtPage } from './ticket-loader-ext';

const ACTION = DeepLinkCustomAction.ShowPnrPassSelector;

const open = (pnr: string, name: string, surname: string) => {
  const items: [DeepLinkParam, string][] = [
    [DeepLinkParam.CustomAction, ACTION],
    [DeepLinkParam.Pnr, pnr],
    [DeepLinkParam.Firstname, name],
    [DeepLinkParam.Lastname, surname],
    [DeepLinkParam.CustomAction, 'of the link'],
  ];
  const deeplinkParams = items.map(([type, value]) => ({ type, value }) as DeepLinkParamItem);
  return showPage(TicketLoaderExtPage, { deeplinkParams });
};

describe('TicketLoaderExtPage', () => {
  let simulator: Simulator;
  let stack: { page: string; params?: any }[][];

  beforeEach(async () => {
    simulator = createSimulator();
    stack = [];
    const nav = { setPages: (pages: { page: string }[]) => Promise.resolve(stack.push(pages)) };
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: PageStack, useValue: nav },
      ],
    });
    await Traveller.arrive(simulator);
    simulator.log.clear();
    hurry(10);
  });

  /** The words and the number of buttons. */
  const warning = (page: ShownPage) =>
    vi.waitFor(() => {
      TestBed.tick();
      expect(page.find('.warning-state')).toHaveLength(1);
      expect(page.text()).not.toContain('TICKET.');
      return [page.text('[warning-message] p'), page.find('.warning-state ion-button').length];
    });

  it('opens the ticket alone, with the action of its route', async () => {
    const page = await open('RETRN2', 'Marco', 'Ferri');
    expect(page.text('.loading-state')).toContain('RETRN2');
    await vi.waitFor(() => expect(stack).toHaveLength(1));
    expect(stack[0]).toMatchObject([
      { page: 'TicketDetailPage', params: { model: { pnr: 'RETRN2' }, customAction: ACTION } },
    ]);
  });

  it.each<[string, Fault]>([
    ['are down', { at: '/', answer: { status: 503 } }],
    ['are silent', { at: '/', answer: 'none' }],
  ])('opens what the phone keeps when the operator’s servers %s', async (_, fault) => {
    await open('RETRN2', 'Marco', 'Ferri');
    await vi.waitFor(() => expect(stack).toHaveLength(1));
    simulator.faults.add(fault);
    await open('RETRN2', 'Marco', 'Ferri');
    await vi.waitFor(() => expect(stack[1]).toMatchObject([{ params: { model: { pnr: 'RETRN2' } } }]));
  });

  it('lists a cancelled ticket in its own place', async () => {
    await open('CANCL2', 'Luca', 'Moretti');
    await vi.waitFor(() => expect(stack).toHaveLength(1));
    expect(stack[0].map(({ page }) => page)).toEqual(['HomePage', 'MyTicketPage']);
    const cards = stack[0][1].params.inactiveTickets as { ticket: Ticket }[];
    expect(cards.map(({ ticket }) => [ticket.pnr, ticket.isDeleted])).toEqual([['CANCL2', true]]);
  });

  it('says what is wrong, and tries again', async () => {
    const page = await open('RETRN2', 'Marco', 'Nobody');
    const [notFound, buttons] = await warning(page);
    expect(notFound).toContain('not associated');
    expect(buttons).toBe(2);
    simulator.faults.add({ at: 'GetBooking', times: 1, answer: { code: ErrorCode.DataNotRecognized } });
    page.tap('.warning-state ion-button');
    expect(page.find('.loading-state')).toHaveLength(1);
    const [failed] = await warning(page);
    expect(failed).not.toBe(notFound);
  });

  it('asks for nothing without a name', async () => {
    expect(await warning(await open('RETRN2', 'Marco', ''))).toEqual(['', 1]);
    expect(simulator.log.calls).toEqual([]);
  });

  it('ends when it is left', async () => {
    const page = await open('RETRN2', 'Marco', 'Ferri');
    page.leave();
    await new Promise((resolve) => setTimeout(resolve, 3000));
    expect(stack).toEqual([]);
  });
});
