import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom, Subject } from 'rxjs';
import { AnalyticsAncillaryAction } from '~/models/analytics/analytics-value';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import type { AncillarySolutionMap, AncillarySolutions } from '~/models/booking/ancillaries/ancillary-solutions';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { Cart } from '~/models/booking/cart/cart';
import { AncillaryOperation } from '~/models/booking/hold/ancillary-service';
import { PURCHASE_DONE } from '~/models/booking/hold/hold-answer';
import { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { Currency } from '~/models/common/currency';
import { LoyaltyBenefitStatus } from '~/models/loyalty/loyalty-benefit-status';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AncillaryFlow } from '~/services/booking/ancillaries/ancillary-flow';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { provideTranslations } from '~/services/ui/translations';
import { UpdateCart, UpsertHoldReq } from '~/store/booking/booking-actions';
import { storeIdentity } from '~/store/booking/booking-selectors';
import { rootReducers } from '~/store/root-state';
import { createLoungeBenefit, createOffer, createSolutions, createUpgrade } from '~/testing/ancillary-fixtures';
import { showPage } from '~/testing/show-page';
import type { AncillaryAvailability } from './ancillary-container';
import { AncillaryContainerComponent } from './ancillary-container';
import { AncillaryRefundOptCardComponent } from './refund-option-card';

@Component({
  imports: [AncillaryContainerComponent, AncillaryRefundOptCardComponent],
  template: `
    <ancillary-container #ancillaries (availabilityResponse)="answers.push($event)" />
    @if (ancillaries.refundOption(); as solutions) {
      <ancillary-refund-opt-card
        [ssrInfoBySide]="solutions"
        [isSelected]="ancillaries.isRefundOptSelected()"
        (selection)="ancillaries.selectRefundOption($event)"
      />
    }
  `,
})
class PassengersPage {
  readonly ancillaries = viewChild.required(AncillaryContainerComponent);
  readonly answers: AncillaryAvailability[] = [];

  constructor() {
    pages.push(this);
  }
}

const pages: PassengersPage[] = [];
const shown = () => pages[pages.length - 1];

const { BuyTicket, EditPaxDetails } = SessionIntent;

const lounge = (LoungeStation: string, data: { Amount?: number; Selected?: boolean } = {}, key = 'OUT') =>
  createOffer({ LoungeStation, Amount: 12.5, Selected: false, ...data }, key);
const dog = (key: string, SelectedPet: boolean, AmountPetPetMiniKit: number, SelectedPetMiniKit = false) =>
  createOffer({ AmountPet: 0, SelectedPet, AmountPetPetMiniKit, SelectedPetMiniKit }, key);

describe('AncillaryContainerComponent', () => {
  let check: Subject<AncillarySolutions>;
  const alertUI = { showToast: vi.fn(), showAlertByErrorApi: vi.fn() };

  beforeEach(async () => {
    vi.resetAllMocks();
    check = new Subject();
    const ancillaryFlow = { getAvailableSolutions: () => check, getWarningsOnHold: () => '' };
    TestBed.configureTestingModule({
      providers: [
        provideStore(rootReducers),
        provideTranslations(),
        { provide: AncillaryFlow, useValue: ancillaryFlow },
        { provide: AlertUI, useValue: alertUI },
      ],
    });
    await lastValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  async function open(paxs = ONE_ADULT, intent = BuyTicket) {
    const identity = new BookingIdentity({ intent, currency: Currency.Euro });
    TestBed.inject(Store).dispatch(UpdateCart(new Cart({ identity, paxs })));
    const page = await showPage(PassengersPage);
    return {
      ...page,
      answer: (solution: AncillarySolutionMap, changes?: Partial<AncillarySolutions>) => {
        check.next(createSolutions(solution, changes));
        TestBed.tick();
      },
      fail: (error: unknown) => {
        check.error(error);
        TestBed.tick();
      },
      edits: () => shown().ancillaries().editingRequests(),
    };
  }
  const add = <Data>(data: Data) => ({ action: 'add', data });
  const remove = <Data>(data: Data) => ({ action: 'remove', data });

  it('sells a lounge at the price of all with a seat, and leaves no trace of one that was removed', async () => {
    const page = await open({ ...ONE_ADULT, adult: 3, young: 1, infant: 1 });
    expect([page.find('tv-skeleton').length, shown().ancillaries().preloadState()]).toEqual([2, 'processing']);
    page.answer({ Lounge: { outbound: [lounge('RMT')] } }, { isSnakeMode: true });
    expect(shown().ancillaries().preloadState()).toBe('completed');
    expect(shown().answers).toMatchObject([{ data: { isSnakeMode: true, solutions: { Lounge: {} } } }]);
    expect(page.text('.offer')).toMatch(/For just €\s12,50 per person Add/);

    page.tap('ancillary-offer ion-button');
    expect(page.text('.offer')).toMatch(/Total price €\s50,00 Remove/);
    expect(page.edits()).toEqual({ Lounge: [add({ station: 'RMT' })] });
    page.tap('ancillary-offer ion-button');
    expect(page.edits()).toEqual({});
  });

  it('keeps what a ticket has, and asks for every change at both stations', async () => {
    const report = vi.spyOn(TestBed.inject(AnalyticsSvc), 'trackEventAncillaryLounge');
    const page = await open(ONE_ADULT, EditPaxDetails);
    page.answer({ Lounge: { outbound: [lounge('RMT', { Selected: true })], inbound: [lounge('MC_', {}, 'IN')] } });
    expect(page.edits()).toEqual({ Lounge: [add({ station: 'RMT' })] });
    page.tap('ancillary-offer ion-button', 0);
    page.tap('ancillary-offer ion-button', 1);
    expect(page.edits()).toEqual({ Lounge: [remove({ station: 'RMT' }), add({ station: 'MC_' })] });
    const { Add, Remove } = AnalyticsAncillaryAction;
    expect(report.mock.calls).toEqual([
      [Add, 'RMT'],
      [Remove, 'RMT'],
      [Add, 'MC_'],
    ]);
  });

  it('sells one upgrade for a train, and none whose class or price is unknown', async () => {
    const page = await open({ ...ONE_ADULT, adult: 2 });
    const upgrades = [createUpgrade('SX', 5, 10), createUpgrade('SP', 12.5, 25), createUpgrade('??', 1, 2)];
    page.answer({ ProductUpgrade: { outbound: upgrades.map((upgrade) => createOffer(upgrade)) } });
    expect(page.find('li')).toHaveLength(2);
    page.tap('ancillary-offer ion-button', 0);
    page.tap('ancillary-offer ion-button', 1);
    expect(page.edits()).toEqual({
      ProductUpgrade: [add({ segmentKey: 'OUT', upgradedFareCOS: 'SP', amount: 12.5 })],
    });
    expect(page.find('ancillary-offer').map(({ classList }) => classList.contains('chosen'))).toEqual([false, true]);
    expect(page.text('.offer')).toMatch(/€\s5,00 per person Add.*Total price €\s25,00 Remove/);
  });

  it('offers no upgrade to passengers for whom its fare has no price', async () => {
    const page = await open({ ...ONE_ADULT, adult: 0, senior: 1 });
    page.answer({ ProductUpgrade: { outbound: [createOffer(createUpgrade('SP', 12.5, 25))] } });
    expect(page.text('ancillary-container')).toBe('');
  });

  it('sells the kit of a dog only where the dog has its place, and only at a price', async () => {
    const page = await open({ ...ONE_ADULT, pet: 2 }, EditPaxDetails);
    page.answer({ Pet: { outbound: [dog('OUT', true, 12.5)], inbound: [dog('IN', false, 12.5, true)] } });
    const pet = add({ journeySellKey: 'OUT' });
    expect(page.edits()).toEqual({ Pet: [pet] });
    const [kit, kitWithoutDog] = page.find('ancillary-pet-kit-card ion-button');
    kitWithoutDog.click();
    kit.click();
    TestBed.tick();
    expect(page.edits()).toEqual({ Pet: [pet], PetKit: [pet] });
    expect(page.text('ancillary-pet-kit-card .offer')).toMatch(/For just €\s25,00 Remove.*For just €\s12,50 Add/);

    page.answer({ Pet: { outbound: [dog('OUT', true, 0)] } });
    expect([page.find('ancillary-pet-card').length, page.find('ancillary-pet-kit-card').length]).toEqual([1, 0]);
  });

  const { UnlimitedIncluded, LimitedCovers, LimitedNotCovers, AnyTechnical, None } = LoyaltyBenefitStatus;
  it.each([
    [None, 12.5, /^For just €\s12,50 Add/, ''],
    [None, 0, /^Add free of charge$/, ''],
    [UnlimitedIncluded, 0, /^Included$/, ''],
    [UnlimitedIncluded, 12.5, /^Included Add/, ''],
    [LimitedCovers, 0, /^Add :/, 'You have 1 Lounge access available'],
    [LimitedNotCovers, 12.5, /^For just/, "Lounge access can't be selected"],
    [AnyTechnical, 12.5, /^For just/, 'Free Lounge accesses'],
  ])('presents a lounge with the benefit %i at € %d', async (status, Amount, offer, info) => {
    const page = await open();
    page.answer({ Lounge: { outbound: [lounge('RMT', { Amount })] } }, { benefit: createLoungeBenefit(status, 1, 1) });
    expect(page.text('.offer')).toMatch(offer);
    expect(page.text('ancillary-loyalty-benefit-info')).toContain(info);
  });

  it('counts the free accesses, and tells the price of a lounge that they do not cover', async () => {
    const page = await open({ ...ONE_ADULT, adult: 2 });
    const Lounge = { outbound: [lounge('RMT')], inbound: [lounge('MC_', {}, 'IN')] };
    page.answer({ Lounge }, { benefit: createLoungeBenefit(LimitedCovers, 3, 2) });
    expect(page.text('ancillary-loyalty-benefit-info')).toContain('3 Lounge accesses');
    expect(page.text()).not.toContain('€');
    page.tap('ancillary-offer ion-button');
    expect(page.text('ancillary-loyalty-benefit-info')).toContain('1 Lounge access ');
    expect(page.find('.offer').map(({ textContent }) => textContent.includes('12,50'))).toEqual([false, true]);
  });

  it('lets the cart bar sell the refund option, and shows nothing else for it', async () => {
    const page = await open();
    const refund = createOffer({ Selected: false, Percentage: 80, Amount: 4.5, UntilMin: 90 });
    page.answer({ RefundOption: { outbound: [refund] } });
    TestBed.tick();
    expect(page.text('ancillary-container')).toBe('');
    const toggle = page.find('ion-toggle')[0];
    const choose = (checked: boolean) => toggle.dispatchEvent(new CustomEvent('ionChange', { detail: { checked } }));
    choose(true);
    expect(page.edits()).toEqual({ RefundOption: [add(null)] });
    choose(false);
    expect(page.edits()).toEqual({});

    const takeOutAtPayment = () => {
      const AncillaryService = { ErasabilityOption: { Operation: AncillaryOperation.Delete } };
      TestBed.inject(Store).dispatch(UpsertHoldReq(new HoldBookingRequest({ AncillaryService })));
      TestBed.tick();
    };
    choose(true);
    takeOutAtPayment();
    expect(page.edits()).toEqual({});
    choose(true);
    expect(page.edits()).toEqual({ RefundOption: [add(null)] });
    takeOutAtPayment();
    expect(page.edits()).toEqual({});
  });

  it.each([
    ['a purchase for which no seats are left', BuyTicket, ErrorCode.FailedToAssignSeats, 'SearchPage', false],
    ['a ticket for which no seats are left', EditPaxDetails, ErrorCode.FailedToAssignSeats, 'HomePage', true],
    ['a purchase that was finished unheard', BuyTicket, PURCHASE_DONE, 'SearchPage', false],
  ])('leaves %s', async (_, intent, code, leadsTo, isReset) => {
    const page = await open(ONE_ADULT, intent);
    const error = new ErrorApi({ code });
    page.fail(error);
    const [[shownError, area, { page: next, onClose }]] = alertUI.showAlertByErrorApi.mock.calls;
    expect([shownError, area, next]).toEqual([error, 'BOOKING', leadsTo]);
    const identity = () => TestBed.inject(Store).selectSignal(storeIdentity)();
    const before = identity();
    (onClose as (() => void) | undefined)?.();
    expect(identity() !== before).toBe(isReset);
  });

  it('tells a page that covers this one nothing, and goes on when it is shown again', async () => {
    const page = await open();
    page.leave();
    page.fail(new ErrorApi({ code: ErrorCode.FailedToAssignSeats }));
    expect([alertUI.showAlertByErrorApi.mock.calls.length, shown().answers.length]).toEqual([0, 0]);
    page.enter();
    expect([alertUI.showAlertByErrorApi.mock.calls.length, shown().answers.length]).toEqual([1, 1]);
  });

  it('sells nothing after any other failure, and says nothing', async () => {
    const page = await open();
    page.fail(new ErrorApi({ code: ErrorCode.BookingNotFound }));
    expect(alertUI.showAlertByErrorApi).not.toHaveBeenCalled();
    expect(page.text('ancillary-container')).toBe('');
    expect(shown().answers).toMatchObject([{ data: { solutions: {}, isSnakeMode: false } }]);
  });

  it('gives up a check that the page does not wait for', async () => {
    const page = await open();
    shown().ancillaries().disposeServices();
    page.answer({ Lounge: { outbound: [lounge('RMT')] } });
    expect([check.observed, shown().answers, page.text('ancillary-container')]).toEqual([false, [], '']);
  });
});
