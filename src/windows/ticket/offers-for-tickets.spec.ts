import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { lastValueFrom, of } from 'rxjs';
import { AnalyticsAncillaryAction } from '~/models/analytics/analytics-value';
import { UpgradeTrackingOperation } from '~/models/api/customer-messages';
import type { UpgradeEligibleData } from '~/models/ticket/ancillary-offers';
import { UpgradeCostType } from '~/models/ticket/ancillary-offers';
import type { Ticket } from '~/models/ticket/ticket';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { StandaloneSvc } from '~/services/ticket/standalone/standalone-svc';
import type { PageType } from '~/services/ui/navigation/page-table';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { provideTranslations } from '~/services/ui/translations';
import { showPage } from '~/testing/show-page';
import { createTicketWithOffers, createUpgradeOffer } from '~/testing/ticket-fixtures';
import { AncillaryStandaloneModal } from './standalone/ancillary-standalone-modal';
import { UpgradeModalContent } from './upgrade-offer/upgrade-modal-content';

const close = vi.fn();
const trackingUpgrade = vi.fn((_record: object) => of(false));
const trackEventAncillaryUpgrade = vi.fn();
const refreshAuthInfo = () => of({ Agent: null });

async function open(window: PageType, params: object) {
  TestBed.configureTestingModule({
    providers: [
      provideTranslations(),
      { provide: OpenWindow, useValue: { close } },
      { provide: StandaloneSvc, useValue: { refreshAuthInfo } },
      { provide: CustomerSvc, useValue: { trackingUpgrade } },
      { provide: AnalyticsSvc, useValue: { trackEventAncillaryUpgrade } },
    ],
  });
  await lastValueFrom(TestBed.inject(TranslateService).use('en'));
  return showPage(window, params);
}

beforeEach(() => vi.clearAllMocks());

describe('an addition to a finished ticket', () => {
  beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }));
  afterEach(() => vi.useRealTimers());

  async function openFor(ticket: Ticket, action = TicketOperation.EditLounge) {
    const window = await open(AncillaryStandaloneModal, { action, ticket });
    vi.advanceTimersByTime(500);
    TestBed.tick();
    const [proceed] = window.find<HTMLIonButtonElement>('ion-button');
    const ticked = () => window.find<HTMLInputElement>('input').map(({ checked }) => checked);
    return { ...window, proceed, ticked };
  }

  it('needs no choice where there is only one', async () => {
    const ticket = createTicketWithOffers([{ eur: 25 }]);
    const { proceed, ticked, find } = await openFor(ticket);
    expect([ticked(), find('.stations').length, proceed.disabled]).toEqual([[true], 0, false]);
    proceed.click();
    expect(close.mock.lastCall).toEqual([expect.objectContaining({ journeyList: [ticket.journeyOut] })]);
  });

  it('unticks what the benefits do not cover, and begins anew with other money', async () => {
    const price = { eur: 25, free: true };
    const { tap, ticked, proceed } = await openFor(createTicketWithOffers([price, price], 2, 3));
    expect([ticked(), proceed.disabled]).toEqual([[false, false], true]);
    tap('input');
    tap('.stations input');
    tap('.stations input', 1);
    expect(ticked()).toEqual([true, false, true, false]);
    tap('input', 1);
    expect([ticked(), proceed.disabled]).toEqual([[false, true, false, false], true]);
  });

  it('says why nothing can be had', async () => {
    const { text, proceed } = await openFor(createTicketWithOffers([{ free: true }]), TicketOperation.EditUpgrade);
    expect([text('tv-notice'), proceed.disabled]).toEqual([expect.stringContaining('enough'), true]);
  });
});

describe('the offer of a better class', () => {
  const openOffer = (offer: Partial<UpgradeEligibleData>) =>
    open(UpgradeModalContent, { upgradeData: createUpgradeOffer(offer) });

  it('tells the operator what becomes of it', async () => {
    const offer = { costType: UpgradeCostType.AutomaticLoyalty, costLYP: 600, costEUR: null };
    const { tap } = await openOffer(offer);
    tap('.tv-modal-body > ion-button');
    expect(close).toHaveBeenCalledWith(true);
    tap('.tv-modal-body > ion-button', 1);
    expect(close).toHaveBeenLastCalledWith(false);
    const { ShowOffer, AgreeOffer, RefuseOffer } = AnalyticsAncillaryAction;
    expect(trackEventAncillaryUpgrade.mock.calls).toEqual([[ShowOffer], [AgreeOffer], [RefuseOffer]]);
    const { View, Confirm, Cancel } = UpgradeTrackingOperation;
    const record = { IsLoyaltyUpgrade: true, PointsAmount: 600, TotalUpgradeAmount: 0 };
    const expected = [View, Confirm, Cancel].map((Operation) => ({ ...record, Operation }));
    expect(trackingUpgrade.mock.calls.flat()).toMatchObject(expected);
  });

  it.each([
    ['SP', 1234.5, /Faldeno Business For just € 1\.234,50 per person/, 1],
    ['XC', 12.5, /Quillor For just € 12,50 per person/, 0],
    ['SX', 0, /Ombrisk (?!For just)/, 1],
  ])(
    'names class and price, and the services that are known: %s at %d',
    async (code, costToExpose, expected, blocks) => {
      const { text, find } = await openOffer({ classOfService: code, costToExpose });
      expect(text('ancillary-offer')).toMatch(expected);
      expect(find('.services')).toHaveLength(blocks);
    },
  );
});
