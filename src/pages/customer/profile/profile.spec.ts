import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AuthSvc } from '~/services/customer/auth-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { PretendedScreen, provideStoreWithEffects } from '~/testing/store-with-effects';
import { Traveller } from '~/testing/traveller';
import { createSimulator } from '../../../../simulator/simulator';
import type { Simulator } from '../../../../simulator/simulator';
import { ProfilePage } from './profile';

describe('ProfilePage', () => {
  let simulator: Simulator;
  let screen: PretendedScreen;
  let leave: (() => void) | undefined;
  const push = vi.fn(() => Promise.resolve(true));
  const setPages = vi.fn(() => Promise.resolve(true));

  beforeEach(async () => {
    simulator = createSimulator();
    screen = new PretendedScreen();
    screen.alertUI.showAlert = (key, area, options) => {
      screen.messages.push(`alert ${key as string} ${area}`);
      leave = options?.action?.run;
    };
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(screen),
        { provide: PAGE_TABLE, useValue: [] },
      ],
    });
    Object.assign(TestBed.inject(PageStack), { push: push.mockClear(), setPages: setPages.mockClear() });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  const shows = (page: ShownPage, text: string | RegExp) =>
    vi.waitFor(() => {
      TestBed.tick();
      expect(page.text('ion-content')).toMatch(text);
    });
  const mayEnter = () => ProfilePage.canEnter({}, TestBed.inject(Injector));

  it('is for customers of whom the loyalty programme is known, and lets the others log out', async () => {
    expect(mayEnter()).toBe(false);
    await Traveller.arrive(simulator, 'nadia.orsi');
    expect([mayEnter(), screen.messages]).toEqual([false, ['alert LOYALTY_INFO_NOT_AVAILABLE PROFILE']]);
    leave!();
    await vi.waitFor(() => expect(TestBed.inject(AuthSvc).isAnonymousUser()).toBe(true));
    await Traveller.arrive(simulator, 'marco.ferri');
    expect(mayEnter()).toBe(true);
  });

  it('shows the next journey and the carnet, and leads on to all tickets', async () => {
    await Traveller.arrive(simulator, 'luca.moretti');
    const page = await showPage(ProfilePage);
    await shows(page, /Show all \(\d+\)/);
    await shows(page, /Roma Milano .*Available coupons:9\/10 Book ticket/);
    expect(page.find('ticket-card')).toHaveLength(1);
    page.tap('.heading ion-button');
    const [name, { activeTickets, inactiveTickets }] = push.mock.lastCall as unknown as [string, Record<string, []>];
    expect(name).toBe('MyTicketPage');
    expect(page.text('.heading')).toContain(`(${activeTickets.length + inactiveTickets.length})`);
    page.tap('carnet-card ion-button');
    expect(setPages).toHaveBeenCalledWith(
      [{ page: 'HomePage' }, { page: 'SearchPage', params: {} }],
      expect.anything(),
    );
  });

  it('tells the credit when it is asked for, also at a second try', async () => {
    await Traveller.arrive(simulator, 'marco.ferri');
    const page = await showPage(ProfilePage);
    const { Signature } = TestBed.inject(AuthSvc).currentInfo;
    expect(page.text('.credit')).toBe('Tirvo Wallet:calculate');
    simulator.faults.add({ at: 'Login', times: 1, answer: { status: 500 } });
    page.tap('.credit ion-button');
    expect(page.find('.credit ion-spinner')).toHaveLength(1);
    await shows(page, 'Tirvo Wallet:calculate');
    page.tap('.credit ion-button');
    await shows(page, /Tirvo Wallet:€\s85,50/);
    expect(TestBed.inject(AuthSvc).currentInfo.Signature).toBe(Signature);
    // The voucher has been seen once, however often the record is read.
    expect(simulator.log.of('TrackingCustomerPromotion')).toHaveLength(1);
  });

  it('lets nobody stay who has logged out, also without a network', async () => {
    await Traveller.arrive(simulator, 'marco.ferri');
    const page = await showPage(ProfilePage);
    await shows(page, 'Next journeys');
    simulator.faults.add({ at: '/', answer: 'networkGone' });
    page.tap('.logout');
    page.leave();
    await vi.waitFor(() => expect(setPages).toHaveBeenCalledWith([{ page: 'HomePage', params: {} }], undefined));
    TestBed.tick();
    expect(TestBed.inject(AuthSvc).isCustomerLogged()).toBe(false);
    expect(page.text('ion-content')).not.toMatch(/Marco|Next journeys/);
  });
});
