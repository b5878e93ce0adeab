import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Fare, Journey } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { FareBasisFlag } from '~/models/booking/fares/fare-basis-flag';
import { createSideView } from '~/models/booking/journeys/create-side-view';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { SearchFilter } from '~/models/booking/search/search-filter';
import type { SideView } from '~/models/booking/journeys/side-view';
import { StationClass } from '~/models/reference/station';
import { StationSvc } from '~/services/reference/station-svc';
import { provideTranslations } from '~/services/ui/translations';
import { createStation, createTicket } from '~/testing/booking-fixtures';
import { painted } from '~/testing/painted';
import { createFareForTwo, createFareGrid, createTrain } from '~/testing/train-fixtures';
import { JourneyListComponent } from './journey-list';

const { BuyTicket, EditJourney, EditJourneyLeaveNow } = SessionIntent;
const buy = (currency = Currency.Euro) => new BookingIdentity({ intent: BuyTicket, currency });
const edit = (subIntent: SessionIntent | null = null, currency = Currency.Euro) =>
  new BookingIdentity({
    intent: EditJourney,
    subIntent,
    currency,
    asset: createTicket({}),
    assetParams: { sellKeys: ['mine'], targetSides: [null] },
  });

const at = (departure: string, arrival: string) => ({ times: [[departure, arrival] as const] });
const train = (key: string, fields: Partial<Fare> = {}, options = {}) =>
  createTrain(key, { fares: [createFareForTwo(key, 39.9, fields)], ...options });
const full = createTrain('full', { fares: [] });

describe('JourneyListComponent', () => {
  let list: ComponentFixture<JourneyListComponent>;
  let element: HTMLElement;

  function viewsOf(journeys: Journey[], identity: BookingIdentity): SideView {
    const findStation = (code: string) => createStation(code, code === 'CTZ' ? StationClass.BUS : StationClass.TRAIN);
    const findConnectionNote = () => ({ description: '', subdescription: '' });
    const references = { fareGrid: createFareGrid({ CRM: [FareBasisFlag.PromoCrm] }), findStation, findConnectionNote };
    const ticketJourney = identity.isSessionEditJourney() ? { fareElected: createFareForTwo('old', 30) } : null;
    return createSideView(journeys, { identity, filter: new SearchFilter(), prefs: {}, ticketJourney }, references);
  }

  async function show(journeys: Journey[], identity = buy(), inputs: Record<string, unknown> = {}): Promise<string[]> {
    list = TestBed.createComponent(JourneyListComponent);
    element = list.nativeElement as HTMLElement;
    const all = { journeys: viewsOf(journeys, identity), identity, ...inputs };
    for (const [name, value] of Object.entries(all)) list.componentRef.setInput(name, value);
    await list.whenStable();
    return choices().map((button) => button.ariaLabel!.replaceAll('\u00a0', ' '));
  }

  const choices = () => [...element.querySelectorAll<HTMLButtonElement>('.choice')];
  const wordsOf = (text: string) => text.match(/[\p{L}\d]+/gu) ?? [];

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        { provide: StationSvc, useValue: { findByCode: (code: string) => createStation(`Hub ${code}`) } },
      ],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  it.each<[string, Journey, BookingIdentity, string]>([
    ['the price of one of two adults', train('1'), buy(), '09:30 – 12:30, € 39,90, 3h, Best Price, Kelvra - Low Cost'],
    [
      'the last seats in place of the best price',
      train('1', { AvailableCount: 3 }),
      buy(),
      '09:30 – 12:30, € 39,90, 3h, only 3 seats, Kelvra - Low Cost',
    ],
    [
      'an arrival on the next day',
      train('1', { AvailableCount: 1 }, at('2026-06-10 22:00', '2026-06-11 01:05')),
      buy(),
      '22:00 – 01:05 +1 day, € 39,90, 3h 5m, only 1 seat, Kelvra - Low Cost',
    ],
    ['a full train', full, buy(), '09:30 – 12:30, 3h, Seats not available.'],
    ['points', train('1'), buy(Currency.LoyaltyPoint), '09:30 – 12:30, from 40 pt., 3h'],
    [
      'a carnet and a night train',
      train('1', {}, at('2026-06-10 22:00', '2026-06-11 01:05')),
      buy(Currency.Carnet),
      '22:00 – 01:05 +1 day, Use Coupon, 3h 5m',
    ],
    ['a change of the ticket', train('1'), edit(), '09:30 – 12:30, Difference € 9,90, 3h'],
    [
      'an earlier train',
      { ...train('1'), JourneySpecialOperation: { LeaveNowPrice: 9 } },
      edit(EditJourneyLeaveNow),
      '09:30 – 12:30, Zudiv Are € 9,00, 3h',
    ],
    ["the ticket's own train", train('mine'), edit(), '09:30 – 12:30, your ticket, 3h, Kelvra - Low Cost'],
  ])('tells a reader of %s', async (_, journey, identity, label) => {
    expect(await show([journey], identity)).toEqual([label]);
    // Who speaks to the phone says what is seen.
    const seen = wordsOf(choices()[0].textContent);
    expect(wordsOf(label).slice(0, seen.length)).toEqual(seen);
  });

  it('tells stops, changes, stations and the price before a discount', async () => {
    const direct = train('1');
    Object.assign(direct.Segments[0], { NoStopTrain: true, OneStopTrain: true });
    direct.Segments[0].Fares![0].PaxFares![0].FullPaxFarePrice = 50;
    const withBus = train(
      '2',
      {},
      {
        stations: ['RMT', 'MC_', 'CTZ'],
        times: [
          ['2026-06-10 10:00', '2026-06-10 13:00'],
          ['2026-06-10 13:30', '2026-06-10 15:00'],
        ],
      },
    );
    const slow = train(
      '3',
      {},
      {
        stations: ['RMT', 'FIR', 'BO_', 'MC_'],
        times: [
          ['2026-06-10 10:00', '2026-06-10 11:00'],
          ['2026-06-10 11:10', '2026-06-10 12:00'],
          ['2026-06-10 12:10', '2026-06-10 14:00'],
        ],
      },
    );
    const labels = await show([direct, withBus, slow], buy(), {
      showRoute: true,
      infoBoat: { code: 'CTZ', stationHub: 'NAC' },
    });
    expect(labels[0]).toContain('RMT → MC_, 09:30 – 12:30, € 39,90, € 50,00 Full price, 3h, No stop, One stop');
    expect(labels[1]).toContain('RMT → Hub NAC, 10:00 – 15:00, € 39,90, 5h, 1 Change');
    expect(labels[2]).toContain('4h, 2 Changes');
  });

  it.each([
    ['a couple', buy(), { adult: 2 }, true],
    ['one with an infant', buy(), { infant: 1 }, false],
    ['a couple on a carnet', buy(Currency.Carnet), { adult: 2 }, false],
    ['a couple that changes its ticket', edit(), { senior: 1 }, true],
    ['a couple that leaves earlier', edit(EditJourneyLeaveNow), { adult: 2 }, false],
  ])('says that prices are per person to %s', async (_, identity, paxs, isSaid) => {
    await show([train('1')], identity, { paxs: { ...ONE_ADULT, ...paxs } });
    expect(element.textContent.includes('Prices per person')).toBe(isSaid);
  });

  it('gives the train that was tapped, and none that cannot be taken', async () => {
    const other = train('other', { FareBasisCode: 'B' });
    const given: string[] = [];
    const tapAll = async (identity: BookingIdentity, inputs = {}) => {
      await show([full, train('mine'), other], identity, inputs);
      list.componentInstance.selectItem.subscribe(({ payload }) => given.push(payload.journeySellKey));
      choices().forEach((button) => button.click());
      return given.splice(0);
    };
    expect(await tapAll(buy())).toEqual(['mine', 'other']);
    expect(await tapAll(edit())).toEqual(['mine', 'other']);
    expect(await tapAll(edit(EditJourneyLeaveNow))).toEqual(['other']);
    expect(await tapAll(edit(null, Currency.LoyaltyPoint), { fareBasisSelectable: 'B' })).toEqual(['other']);
  });

  it('opens and closes the itinerary of a full train too', async () => {
    await show([full]);
    const toggle = element.querySelector<HTMLButtonElement>('[aria-expanded]')!;
    const stops: number[] = [];
    for (let taps = 0; taps < 2; taps++) {
      toggle.click();
      await painted();
      stops.push(element.querySelectorAll('itinerary ol > li').length);
    }
    expect(stops).toEqual([2, 0]);
  });

  it('draws a long list a few trains at a time, and keeps what is drawn when it is filtered', async () => {
    const trains = Array.from({ length: 25 }, (_, index) => train(String(index)));
    expect((await show(trains)).length).toBe(8);
    await vi.waitFor(() => expect(choices().length).toBe(25));
    list.componentRef.setInput('journeys', viewsOf(trains.slice(3), buy()));
    await list.whenStable();
    expect(choices().length).toBe(22);
  });

  it('notes when a price made for the customer is first seen in full', async () => {
    const watched: Element[] = [];
    let report: (rows: object[]) => void = () => undefined;
    const unobserve = vi.fn();
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        unobserve = unobserve;
        disconnect = vi.fn();
        observe = (row: Element) => watched.push(row);
        constructor(callback: typeof report) {
          report = callback;
        }
      },
    );
    const trains = [train('1'), train('2', { FareBasisCode: 'CRM' })];
    await show(trains, buy(), { hasPromoCodeTyped: true });
    expect(watched).toEqual([]);

    await show(trains);
    expect(watched).toEqual([element.querySelectorAll('li')[1]]);
    report([{ target: watched[0], isIntersecting: false }]);
    expect(list.componentInstance.crmPromotionViewed_trackingTime).toBe(-1);
    report([{ target: watched[0], isIntersecting: true }]);
    expect(Date.now() - list.componentInstance.crmPromotionViewed_trackingTime).toBeLessThan(5000);
    expect(unobserve).toHaveBeenCalledWith(watched[0]);
  });
});
