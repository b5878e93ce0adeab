import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { provideIonic } from '~/app/provide-ionic';
import type { BookingPayment, Journey, LoyaltyBenefitData } from '~/models/api/booking-records';
import { SeatChangeResult } from '~/models/api/operation-messages';
import { ChargeType, FeeCode } from '~/models/booking/charges/fee-code';
import { BookingPaymentStatus, PaymentCode } from '~/models/booking/payment/payment-enums';
import { Currency } from '~/models/common/currency';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import { AncillaryKind } from '~/models/ticket/ancillary-offers';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketActionPayload } from '~/models/ticket/ticket-action';
import type { TicketDisplayConfig } from '~/models/ticket/ticket-display-config';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { PAGE_TABLE } from '~/services/ui/navigation/page-table';
import { Windows } from '~/services/ui/overlays/windows';
import { provideTranslations } from '~/services/ui/translations';
import { atItalyTime, createBooking, createFee } from '~/testing/booking-fixtures';
import { createBoughtTicket, createRide } from '~/testing/bought-tickets';
import { ReseatingResultComponent } from '~/components/ticket/reseating-result/reseating-result';
import { TicketBodyComponent } from './ticket-body';

const departure = new Date(Date.now() + 86_400_000);
const changes: Partial<Journey> = {
  JourneySpecialOperation: { IsChangeTimeAvailable: true, ChangeTimeData: { SearchableDaysAmount: 3 } },
};
const out = createRide('OUT', ['RMT', 'MC_'], departure);
const back = createRide('IN', ['MC_', 'RMT'], departure);
const withLounge = (journey: Journey): Journey => ({
  ...journey,
  Segments: journey.Segments.map((segment) => ({ ...segment, PaxSSRs: [{ FeeCode: FeeCode.LOUNGE_ROMA_TERMINI }] })),
});

describe('The body of a ticket', () => {
  /** What each window is closed with. */
  let answers: Record<string, unknown>;
  const open = vi.fn((name: string) => Promise.resolve({ closed: Promise.resolve(answers[name]) }));

  beforeEach(async () => {
    answers = {};
    open.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideIonic({}),
        provideTranslations(),
        provideHttpClient(),
        { provide: PAGE_TABLE, useValue: [] },
        { provide: Windows, useValue: { open } },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  function show(model: Ticket, configs: Partial<TicketDisplayConfig> = {}) {
    const body = TestBed.createComponent(TicketBodyComponent);
    const asked: TicketActionPayload[] = [];
    body.componentInstance.action.subscribe(({ payload }) => asked.push(payload));
    const update = (next: Ticket, config: Partial<TicketDisplayConfig>): void => {
      body.componentRef.setInput('model', next);
      body.componentRef.setInput('configs', config);
      body.detectChanges();
    };
    update(model, configs);
    const element = body.nativeElement as HTMLElement;
    const find = (selector: string) => [...element.querySelectorAll<HTMLButtonElement>(selector)];
    const tapChange = async (): Promise<unknown[]> => {
      find('ticket-journey ul button')[0].click();
      await new Promise((resolve) => setTimeout(resolve));
      return asked.map(({ type, journey }) => [type, journey?.key]);
    };
    return { update, find, tapChange };
  }

  const { EditJourney, ChangeTime } = TicketOperation;
  const sea = { ssrToSell: 'ALI', connectionType: 'Hydrofoil', advertising: '' } as SeaConnectionInfo;
  const timed = createRide('OUT', ['RMT', 'MC_'], departure, changes);

  it.each<[string, Ticket, Record<string, unknown>, unknown[], string[]]>([
    ['at once', createBoughtTicket([out]), {}, [[EditJourney, 'OUT']], []],
    [
      'as a change of time alone',
      createBoughtTicket([timed]),
      { EditOrChangeTimeModal: ChangeTime },
      [[ChangeTime, 'OUT']],
      ['EditOrChangeTimeModal'],
    ],
    ['not when nothing was chosen', createBoughtTicket([timed]), {}, [], ['EditOrChangeTimeModal']],
    [
      'without that choice for points',
      createBoughtTicket([timed], {}, { currency: Currency.LoyaltyPoint }),
      {},
      [[EditJourney, 'OUT']],
      [],
    ],
    [
      'after what the boat asks for',
      createBoughtTicket([timed], {}, { seaConnSSRInfo: sea }),
      { EditOrChangeTimeModal: EditJourney, SeaConnectionRedirectContent: true },
      [[EditJourney, 'OUT']],
      ['EditOrChangeTimeModal', 'SeaConnectionRedirectContent'],
    ],
    [
      'not when the boat’s terms are declined',
      createBoughtTicket([out], {}, { seaConnSSRInfo: sea }),
      { SeaConnectionRedirectContent: false },
      [],
      ['SeaConnectionRedirectContent'],
    ],
  ])('asks for another journey: %s', async (_, ticket, given, expected, windows) => {
    answers = given;
    expect(await show(ticket).tapChange()).toEqual(expected);
    expect(open.mock.calls.map(([name]) => name)).toEqual(windows);
  });

  it('follows a newer reading of the ticket, and keeps open what was opened', () => {
    const body = show(createBoughtTicket([out, back]));
    body.find('.fold')[1].click();
    body.update(createBoughtTicket([out, back]), { canEditJrn_OUT: false, canChangeName: false });
    expect(body.find('.fold').map((fold) => fold.getAttribute('aria-expanded'))).toEqual(['false', 'true']);
    const isDisabled = body.find('ticket-journey ul button').map(({ disabled }) => disabled);
    expect(isDisabled).toEqual([true, true, false, false, true, false]);

    // The way there is cancelled: what was opened on the way back is still the way back.
    body.update(createBoughtTicket([back]), {});
    expect(body.find('.fold').map((fold) => fold.getAttribute('aria-expanded'))).toEqual(['true']);
  });

  it('tells points and euro apart, with the lounge that points have bought', () => {
    const pay = (PaymentMethodCode: PaymentCode, QuotedAmount: number, FieldValue = '') =>
      ({
        PaymentMethodCode,
        QuotedAmount,
        QuotedCurrencyCode: Currency.Euro,
        BookingPaymentStatus: BookingPaymentStatus.Approved,
        PaymentFields: [{ FieldName: 'POINTS', FieldValue }],
      }) as BookingPayment;
    const lounge = { ChargeType: ChargeType.ServiceCharge, ChargeCode: FeeCode.LOUNGE_LYP, AmountLoyalty: 900 };
    const fee = createFee('RMTMC_', atItalyTime('2026-06-02 10:00'), lounge);
    const { Passengers } = createBooking([], {}, [[fee]]);
    const bought = [pay(PaymentCode.CashAndPoints, 40, '4000'), pay(PaymentCode.Visa, 80.5)];
    const refunds = [pay(PaymentCode.CashAndPoints, -10, '1000'), pay(PaymentCode.Visa, -12.5)];
    const read = (...Payments: BookingPayment[]) =>
      show(createBoughtTicket([out, back], { Passengers, Payments }))
        .find('ticket-payments-split-cp dd')
        .map(({ textContent }) => textContent.replace(/\s/g, ' '));
    expect(read(...bought)).toEqual(['4.900 pt.', '€ 80,50']);
    expect(read(...bought, ...refunds)).toEqual(['4.900 pt.', '€ 80,50', '1.000 pt.', '€ -12,50']);
    expect(read(pay(PaymentCode.Visa, 80.5))).toEqual([]);
  });

  it('offers for the ticket alone what it has not, and names the lounges that it has', () => {
    const benefit = { Type: AncillaryKind.Lounge, RemainingAvailability: 1 } as LoyaltyBenefitData;
    const cards = (ticket: Ticket, config: Partial<TicketDisplayConfig> = {}) =>
      show(ticket, config)
        .find('ticket-ancillaries-standalone li')
        .map(({ className, textContent }) => [className, textContent.replace(/\s+/g, ' ').trim()]);
    const all = { canLounge_OUT: true, canLeaveNow_IN: true };
    const half = createBoughtTicket([withLounge(out), { ...back, LoyaltyBenefit: benefit }]);

    expect(cards(half, all).map(([className]) => className)).toEqual(['', '']);
    expect(cards(half, all)[0][1]).toContain('1 Lounge access');
    expect(cards(createBoughtTicket([out], {}, { currency: Currency.Carnet }), all)).toEqual([]);
    const [[className, text]] = cards(createBoughtTicket([withLounge(out), withLounge(back)]));
    expect(className).toBe('assigned');
    expect(text).toMatch(/Roma Termini.*Milano Centrale/);
    // Of no journey none is without a lounge: that is no access.
    expect(cards(createBoughtTicket([]), all)).toEqual([]);
    expect(cards(createBoughtTicket([out], { IsClosedBooking: true }), all)).toEqual([]);
  });

  const { Changed, Failed, NotEligible } = SeatChangeResult;
  it.each([
    [[], ''],
    [[NotEligible, NotEligible], ''],
    [[Changed, NotEligible], 'success'],
    [[Failed, Failed], 'warning'],
    [[Changed, Failed], 'success'],
    [[Changed, 7 as SeatChangeResult], ''],
  ])('tells a group about its seats: %j', (results, kind) => {
    const notice = TestBed.createComponent(ReseatingResultComponent);
    notice.componentRef.setInput('resultStatus', results);
    notice.detectChanges();
    expect((notice.nativeElement as HTMLElement).querySelector('tv-notice')?.className ?? '').toBe(kind);
  });
});
