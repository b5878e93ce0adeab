import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AssetFinderContext } from '~/models/ticket/asset-finder-context';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { PretendedScreen, provideStoreWithEffects } from '~/testing/store-with-effects';
import { Traveller } from '~/testing/traveller';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import type { AssetFinderParams } from './asset-finder';
import { AssetFinderPage } from './asset-finder';

const { Ticket, TicketLeaveNow, Carnet, CarnetBusiness } = AssetFinderContext;

describe('AssetFinderPage', () => {
  let simulator: Simulator;
  let screen: PretendedScreen;
  let page: ShownPage;
  const push = vi.fn((..._: unknown[]) => Promise.resolve(true));

  beforeEach(async () => {
    simulator = createSimulator();
    screen = new PretendedScreen();
    screen.alertUI.showAlert = (key, area) => void screen.messages.push(`alert ${key as string} ${area}`);
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(screen),
        { provide: PAGE_TABLE, useValue: [] },
      ],
    });
    Object.assign(TestBed.inject(PageStack), { push: push.mockClear() });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
    await Traveller.arrive(simulator);
  });

  const open = async (params: AssetFinderParams) => (page = await showPage(AssetFinderPage, params));
  const fill = (...values: string[]) => {
    page.find<HTMLInputElement>('input').forEach((input, position) => {
      input.value = values[position];
      input.dispatchEvent(new Event('input', { bubbles: true }));
    });
    TestBed.tick();
  };
  const find = async (...values: string[]) => {
    fill(...values);
    page.tap('tv-cta ion-button');
    await vi.waitFor(() =>
      expect([screen.isLocked, push.mock.calls.length + screen.messages.length]).toEqual([false, 1]),
    );
  };
  const choose = (value: string) => {
    const event = new CustomEvent('ionChange', { detail: { value } });
    page.find('ion-segment')[0].dispatchEvent(event);
    TestBed.tick();
  };

  it.each([
    ['the menu', { ctx: Carnet }, 'Book with Travel Pack'],
    [
      'a link, whose own words come after those of its route',
      { deeplinkParams: [Ticket, Carnet].map((value) => ({ type: DeepLinkParam.ViewContext, value }) as const) },
      'Search ticket',
    ],
    ['nothing', {}, 'Search ticket'],
  ])('looks for what %s says', async (_, params, title) => {
    await open(params);
    expect(page.text('ion-title')).toBe(title);
  });

  it.each([
    [Ticket, 'GUEST2', 'Mario', 'Rossi', 'TicketDetailPage'],
    [Ticket, 'CANCL2', 'Luca', 'Moretti', 'MyTicketPage'],
    [TicketLeaveNow, 'CANCL2', 'Luca', 'Moretti', 'MyTicketPage'],
    [TicketLeaveNow, 'GUEST2', 'Mario', 'Rossi', 'alert LEAVENOW_NOT_ELIGIBLE TICKET'],
    [Ticket, 'GUEST2', 'Mario', 'Bianchi', 'alert 1002 TICKET'],
  ])('for "%s" %s of %s %s gives %s', async (ctx, pnr, name, surname, outcome) => {
    await open({ ctx });
    await find(name, surname, pnr);
    expect(push.mock.calls[0]?.[0] ?? screen.messages[0]).toBe(outcome);
  });

  it.each([
    [Ticket, 'TicketDetailPage'],
    // Nobody knows whether an earlier train can be taken.
    [TicketLeaveNow, 'alert TICKET'],
  ])('for "%s" without a network, the ticket that the phone keeps gives %s', async (ctx, outcome) => {
    await open({ ctx: Ticket });
    await find('Mario', 'Rossi', 'GUEST2');
    push.mockClear();
    simulator.faults.add({ at: '/', answer: 'networkGone' });
    await open({ ctx });
    await find('Mario', 'Rossi', 'GUEST2');
    expect(push.mock.calls[0]?.[0] ?? screen.messages[0]).toBe(outcome);
  });

  it('finds a pack by its code and the e-mail address of its holder', async () => {
    await open({ ctx: Carnet });
    await find('CRN2200001', 'luca.moretti@example.com');
    expect(push).toHaveBeenCalledWith('MyCarnetPage', {
      activeAssets: [expect.objectContaining({ carnetId: 'CRN2200001' })],
      inactiveAssets: [],
    });
  });

  it('finds the pack of a business by a VAT number that begins with 0', async () => {
    await open({ ctx: CarnetBusiness });
    await find('CRN2200003', '01234560017');
    expect(push).toHaveBeenCalledWith('MyCarnetPage', {
      activeAssets: [expect.objectContaining({ carnetId: 'CRN2200003', isBusiness: true })],
      inactiveAssets: [],
    });
  });

  it('looks for something else when the answer does not come', async () => {
    await open({ ctx: Carnet });
    const isBusy = () => page.find('tv-cta ion-button')[0].ariaBusy;
    simulator.faults.add({ at: 'RetrieveProductAssetsRealTime', times: 1, answer: 'none' });
    fill('CRN2200004', 'elena.conti@example.com');
    page.tap('tv-cta ion-button');
    await vi.waitFor(() => expect(simulator.log.of('RetrieveProductAssetsRealTime')).toHaveLength(1));
    expect(isBusy()).toBe('true');
    await find('CRN2200001', 'luca.moretti@example.com');
    expect(push.mock.calls[0][1]).toMatchObject({ activeAssets: [{ carnetId: 'CRN2200001' }] });
    await vi.waitFor(() => expect(isBusy()).toBe('false'));
  });

  it('asks for nothing until the form is right, and begins anew for a business', async () => {
    await open({ ctx: Carnet });
    fill('CRN2200003', 'nobody');
    page.tap('tv-cta ion-button');
    expect(page.text('form')).toContain('Please insert a valid email address');
    expect(simulator.log.of('RetrieveProductAssetsRealTime')).toEqual([]);

    choose(CarnetBusiness);
    expect(page.text('form')).toBe('Travel Pack Code *Vat Number *');
    expect(page.find<HTMLInputElement>('input').map(({ value }) => value)).toEqual(['', '']);
    await find('CRN2200003', '01234567890');
    const [{ body }] = simulator.log.of('RetrieveProductAssetsRealTime');
    expect(body).toMatchObject({ Partner: { PartitaIva: '01234567890' }, Customer: {} });
    expect(screen.messages).toEqual(['alert SEARCH_NO_RESULTS CARNET']);
  });
});
