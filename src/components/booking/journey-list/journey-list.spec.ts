import type { ComponentFixture } from '@angular/core/testing';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Fare, Journey } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { setCurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { FareBasisFlag } from '~/models/booking/fares/fare-basis-flag';
import { createSideView } from '~/models/booking/journeys/create-side-view';
import { SearchFilter } from '~/models/booking/search/search-filter';
import type { SideView } from '~/models/booking/journeys/side-view';
import { StationClass } from '~/models/reference/station';
import { StationSvc } from '~/services/reference/station-svc';
import { provideTranslations } from '~/services/ui/translations';
import { createStation, createTicket } from '~/testing/booking-fixtures';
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
    setCurrentBookingIdentity(identity);
    const findStation = (code: string) => createStation(code, code === 'CTZ' ? StationClass.BUS : StationClass.TRAIN);
    const findConnectionNote = () => ({ description: '', subdescription: '' });
    const references = { fareGrid: createFareGrid({ CRM: [FareBasisFlag.PromoCrm] }), findStation, findConnectionNote };
    const ticketJourney = identity.isSessionEditJourney() ? { fareElected: createFareForTwo('old', 30) } : null;
    return createSideView(journeys, { filter: new SearchFilter(), prefs: {}, ticketJourney }, references);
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

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        { provide: StationSvc, useValue: { findByCode: (code: string) => createStation(`Hub ${code}`) } },
      ],
    });
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });
  afterEach(() => vi.unstubAllGlobals());

  it.each<[string, Journey, BookingIdentity, string]>([
    [
      'the price of one of two adults',
      train('1'),
      buy(),
      'Departure 09:30, Arrival 12:30, 3h, € 39,90, Best Price, Kelvra - Low Cost',
    ],
    [
      'the last seats in place of the best price',
      train('1', { AvailableCount: 3 }),
      buy(),
      'Departure 09:30, Arrival 12:30, 3h, € 39,90, only 3 seats, Kelvra - Low Cost',
    ],
    [
      'an arrival on the next day',
      train('1', { AvailableCount: 1 }, at('2026-06-10 22:00', '2026-06-11 01:05')),
      buy(),
      'Departure 22:00, Arrival 01:05 +1 day, 3h 5m, € 39,90, only 1 seat, Kelvra - Low Cost',
    ],
    ['a full train', full, buy(), 'Departure 09:30, Arrival 12:30, 3h, Seats not available.'],
    ['points', train('1'), buy(Currency.LoyaltyPoint), 'Departure 09:30, Arrival 12:30, 3h, from 40 pt.'],
    ['a carnet', train('1'), buy(Currency.Carnet), 'Departure 09:30, Arrival 12:30, 3h, Use Coupon'],
    ['a change of the ticket', train('1'), edit(), 'Departure 09:30, Arrival 12:30, 3h, Difference € 9,90'],
    [
      'an earlier train',
      { ...train('1'), JourneySpecialOperation: { LeaveNowPrice: 9 } },
      edit(EditJourneyLeaveNow),
      'Departure 09:30, Arrival 12:30, 3h, Zudiv Are € 9,00',
    ],
    [
      "the ticket's own train",
      train('mine'),
      edit(),
      'Departure 09:30, Arrival 12:30, 3h, your ticket, Kelvra - Low Cost',
    ],
  ])('tells a reader of %s', async (_, journey, identity, label) => {
    expect(await show([journey], identity)).toEqual([label]);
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
    const labels = await show([direct, withBus], buy(), {
      showRoute: true,
      infoBoat: { code: 'CTZ', stationHub: 'NAC' },
    });
    expect(labels[0]).toContain(
      'RMT → MC_, Departure 09:30, Arrival 12:30, 3h, No stop, One stop, € 39,90, Full price € 50,00',
    );
    expect(labels[1]).toContain('RMT → Hub NAC, Departure 10:00, Arrival 15:00, 5h, 1 Change');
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
      await list.whenStable();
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
