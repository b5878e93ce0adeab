import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { provideIonic } from '~/app/provide-ionic';
import { PaymentCode } from '~/models/booking/payment/payment-enums';
import type { CardRecord } from '~/models/customer/fop-request';
import { AuthSvc } from '~/services/customer/auth-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { Windows } from '~/services/ui/overlays/windows';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import type { Simulator } from '../../../../simulator/simulator';
import { createSimulator } from '../../../../simulator/simulator';
import type { SavedFop } from './save-fop-content';
import { SaveFopContent } from './save-fop-content';
import { SettingsPaymentPage } from './settings-payment';

const NUMBER = '4111111111111111';
const CARD: CardRecord = {
  cardHolder: 'Ada Rossi',
  cardNumber: NUMBER,
  cardMonth: '11',
  cardYear: '2030',
  cardCode: PaymentCode.Visa,
};

describe('The payment settings', () => {
  let simulator: Simulator;
  const alerts = vi.fn<(key: string | number, area: string) => void>();
  const open = vi.fn();
  const close = vi.fn();

  const show = async (): Promise<ShownPage> => {
    const page = await showPage(SettingsPaymentPage);
    await vi.waitFor(() => expect(page.find('section')).toHaveLength(2));
    return page;
  };
  const switches = (page: ShownPage) => page.find<HTMLInputElement>('input').map(({ checked }) => checked);
  const logInAs = (name: string) =>
    lastValueFrom(TestBed.inject(AuthSvc).login({ username: `${name}@example.com`, password: 'Simulated-1!' }));

  beforeEach(async () => {
    vi.resetAllMocks();
    simulator = createSimulator();
    const alertUI = {
      showAlert: (key: string, area: string) => alerts(key, area),
      showAlertByErrorApi: ({ code }: { code: number }, area: string) => alerts(code, area),
    };
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideSimulatedBackEnd(simulator),
        provideStoreWithEffects(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: AlertUI, useValue: alertUI },
        { provide: Windows, useValue: { open } },
        { provide: OpenWindow, useValue: { close } },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('it'));
    await TestBed.inject(AuthSvc).setupStorage();
  });

  it('prefer one method at most, and remember it', async () => {
    await logInAs('giulia.bianchi');
    const page = await show();
    page.tap('input', 1);
    expect(switches(page)).toEqual([false, true]);
    page.tap('input', 0);
    expect(switches(page)).toEqual([true, false]);
    await vi.waitFor(async () => expect(switches(await show())).toEqual([true, false]));
    page.tap('input', 0);
    await vi.waitFor(async () => expect(switches(await show())).toEqual([false, false]));
  });

  it('hand a card over to the operator, and keep none of its number', async () => {
    await logInAs('sara.greco');
    const answer: SavedFop = { model: CARD };
    open.mockResolvedValue({ closed: Promise.resolve(answer) });
    const page = await show();
    page.tap('.add');
    await vi.waitFor(() => expect(page.text('.saved p > *')).toBe('************1111 Ada Rossi Scadenza 12/2030'));
    const store = TestBed.inject(KeyValueStore);
    const stored = await Promise.all((await store.keys()).map((key) => store.get(key)));
    expect(stored.length).toBeGreaterThan(0);
    expect(JSON.stringify([stored, { ...localStorage }, { ...sessionStorage }])).not.toContain(NUMBER);

    page.tap('.saved button');
    await vi.waitFor(() => expect(page.find('.add')).toHaveLength(1));
    expect(simulator.log.of('UpsertFop').map(({ body }) => body)).toMatchObject([
      { OperationType: 0, PaymentMethodCode: 'V3', FopId: null },
      { OperationType: 2, PaymentMethodCode: 'V3', FopId: expect.stringMatching(/^\d+$/) as string },
    ]);
  });

  it('keep the next card from the finger that removed the first', async () => {
    await logInAs('giulia.bianchi');
    const page = await show();
    page.tap('.saved button');
    await vi.waitFor(() => expect(page.text('.saved')).toContain('4444'));
    await new Promise((resolve) => setTimeout(resolve, 500));
    expect(document.querySelector('.tap-shield')).not.toBeNull();
  });

  it('keep the card on screen when the operator does not let it go, and say so', async () => {
    await logInAs('giulia.bianchi');
    const page = await show();
    const before = page.text('.saved');
    const ignoreTaps = vi.spyOn(TestBed.inject(OverlayWatch), 'ignoreTaps');
    simulator.faults.add({ at: 'UpsertFop', times: 1, answer: { code: 1132 } });
    page.tap('.saved button');
    await vi.waitFor(() => expect(alerts.mock.calls).toEqual([[1132, 'PROFILE']]));
    simulator.faults.add({ at: 'UpsertFop', times: 1, answer: { status: 200, body: '{"AcquiredRequest":false}' } });
    page.tap('.saved button');
    await vi.waitFor(() => expect(alerts.mock.calls[1]).toEqual(['FOP_ERROR', 'PROFILE']));
    expect(page.text('.saved')).toBe(before);
    expect(ignoreTaps, 'the alert is to be answered').not.toHaveBeenCalledWith(1000);

    // Done, but the answer gets lost.
    simulator.faults.add({ at: 'UpsertFop', times: 1, afterWork: true, answer: { status: 502 } });
    page.tap('.saved button');
    await vi.waitFor(() => expect(page.text('.saved')).not.toBe(before));
    await new Promise((resolve) => setTimeout(resolve));
    expect(alerts).toHaveBeenCalledTimes(2);
  });

  it('send nothing when the window is closed without a card', async () => {
    await logInAs('sara.greco');
    const page = await show();
    for (const answer of [undefined, { model: null }]) {
      open.mockResolvedValue({ closed: Promise.resolve(answer) });
      page.tap('.add');
      await new Promise(setImmediate);
    }
    expect(open).toHaveBeenCalledTimes(2);
    expect(simulator.log.of('UpsertFop')).toEqual([]);
  });

  it.each([
    ['4111 1111 1111 1111', PaymentCode.Visa],
    ['371111111111111', PaymentCode.AmericanExpress],
    ['6011111111111111', null],
  ])('take the card %s as %s', async (number, cardCode) => {
    const page = await showPage(SaveFopContent);
    [
      ['input', 'Ada Rossi'],
      ['input', number],
      ['select', '02'],
      ['select', String(new Date().getFullYear())],
    ].forEach(([selector, value], position) => {
      const field = page.find<HTMLInputElement>(selector)[position % 2];
      field.value = value;
      field.dispatchEvent(new Event('input'));
    });
    page.tap('tv-cta ion-button');
    if (cardCode) {
      const model = { cardHolder: 'Ada Rossi', cardNumber: number.replaceAll(' ', ''), cardMonth: '1', cardCode };
      expect(close.mock.calls).toMatchObject([[{ model }]]);
    } else {
      expect(close).not.toHaveBeenCalled();
      expect(alerts).toHaveBeenCalledWith('FORM_INVALID', 'BOOKING');
      expect(page.text('.error')).toBe('Carta di credito non riconosciuta');
    }
  });
});
