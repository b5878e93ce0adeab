import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, Subject, throwError } from 'rxjs';
import type { RetrieveTirvoRealTimeAnswer, TrainSchedule } from '~/models/api/travel-messages';
import { ErrorApi } from '~/models/api/error-api';
import { DateHelper } from '~/models/common/date-helper';
import { FlowContext } from '~/models/reference/flow-context';
import { JourneyPlace } from '~/models/reference/journey-enums';
import { StationClass } from '~/models/reference/station';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { RealTimeRequest, RealTimeSearchType } from '~/models/travel/real-time-request';
import type { RealTimeView } from '~/models/travel/real-time-view';
import { RealTimeReducers } from '~/services/travel/real-time-reducers';
import { RealTimeSvc } from '~/services/travel/real-time-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { LoaderUI } from '~/services/ui/overlays/loader-ui';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { ShownPage } from '~/testing/show-page';
import { showPage } from '~/testing/show-page';
import { provideStoreWithEffects } from '~/testing/store-with-effects';
import { TirvoInViaggioDetailPage } from '../tirvo-in-viaggio-detail/tirvo-in-viaggio-detail';
import { TirvoInViaggioPage } from './tirvo-in-viaggio';

const wire = (hour: number, day = 4) => DateHelper.DateToJsonItaly(new Date(2027, 0, day, hour));

const train = (RfiTrainNumber: string, hour = 8, day = 4, DelayAmount = 0): TrainSchedule => ({
  DepartureDate: wire(hour, day),
  ArrivalDate: wire(hour + 3, day),
  DepartureStation: 'RMT',
  DepartureStationDescription: 'Roma Termini',
  ArrivalStation: 'MC_',
  ArrivalStationDescription: 'Milano Centrale',
  RfiTrainNumber,
  Distruption: { LocationCode: 'RMT', Warning: false, RunningState: DelayAmount > 0 ? 2 : 0, DelayAmount },
  Leg: { TrainOrientation: '', ArrivalStation: 'MC_', ActualArrivalPlatform: '4' },
  Station: [
    { LocationCode: 'RMT', LocationDescription: 'Roma Termini' },
    { LocationCode: 'MC_', LocationDescription: 'Milano Centrale' },
  ],
});
const answer = (...TrainSchedule: TrainSchedule[]): RetrieveTirvoRealTimeAnswer => ({ TrainSchedule });

describe('the pages of running trains', () => {
  const ask = vi.fn<RealTimeSvc['getTirvoRealTime']>();
  const push = vi.fn();
  const alerts = { showAlert: vi.fn(), showAlertByErrorApi: vi.fn() };
  let coverings: number;
  const loaderUI: Partial<LoaderUI> = {
    cover: () => {
      coverings += 1;
      return () => void (coverings -= 1);
    },
  };

  beforeEach(async () => {
    vi.resetAllMocks();
    coverings = 0;
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        provideStoreWithEffects(),
        { provide: PageStack, useValue: { push, views: () => [], busy: () => false } },
        { provide: AlertUI, useValue: alerts },
        { provide: LoaderUI, useValue: loaderUI },
      ],
    });
    TestBed.inject(RealTimeSvc).getTirvoRealTime = ask;
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
  });

  describe('TirvoInViaggioPage', () => {
    const searchFor = (page: ShownPage, number: string): void => {
      const [input] = page.find<HTMLInputElement>('tv-field input');
      input.value = number;
      input.dispatchEvent(new Event('input'));
      page.find('form')[0].dispatchEvent(new Event('submit', { cancelable: true }));
      TestBed.tick();
    };

    it('refuses a search without a train number, and keeps the zeros of one that is given', async () => {
      const page = await showPage(TirvoInViaggioPage);
      expect(page.text()).not.toContain('Insert Train code');
      searchFor(page, '');
      expect(alerts.showAlert).toHaveBeenCalledExactlyOnceWith('FORM_INVALID', 'BOOKING');
      expect(page.text()).toContain('Insert Train code');
      searchFor(page, '96x');
      expect(ask).not.toHaveBeenCalled();
      ask.mockReturnValue(of(answer()));
      searchFor(page, '0096');
      expect(ask.mock.calls[0][0]).toMatchObject({ searchType: RealTimeSearchType.TRAIN, trainNumber: '0096' });
      expect(page.text('section')).toContain('Train 0096 No results for this search.');
    });

    it.each([
      [[train('9631')], 1],
      [[train('9631', 8, 3), train('9631')], 0],
    ])('opens the only train of a number at once', async (trains, opened) => {
      const page = await showPage(TirvoInViaggioPage);
      ask.mockReturnValue(of(answer(...trains)));
      searchFor(page, '9631');
      expect(push).toHaveBeenCalledTimes(opened);
      expect(page.find('live-train')).toHaveLength(trains.length);
    });

    it('searches at once for the stations that were chosen, and lists even a single train', async () => {
      ask.mockReturnValue(of(answer(train('9631', 8, 4, 8))));
      const place = (code: string) => ({ code, name: code, stationClass: StationClass.TRAIN });
      const params: StationFinderParams = {
        journey: { dep: place('RMT'), arr: place('MC_') },
        placeToShow: JourneyPlace.Departure,
        filter: {},
        context: FlowContext.REALTIME,
        rtModel: new RealTimeRequest({ searchType: RealTimeSearchType.ROUTE, trainNumber: '12' }),
      };
      const page = await showPage(TirvoInViaggioPage, params);
      TestBed.tick();
      expect(ask.mock.calls[0][0]).toMatchObject({ stationFrom: { code: 'RMT' }, stationTo: { code: 'MC_' } });
      expect(page.text('section')).toMatch(/RMT → MC_ Tirvo 9631 8 min. delay 08:00/);
      expect(page.text('[role="status"]')).toBe('Results: 1');
      expect(push).not.toHaveBeenCalled();
      page.leave();
      page.enter();
      expect(ask).toHaveBeenCalledTimes(1);
    });

    it('shows the newest search alone, and nothing that comes after the page was left', async () => {
      const page = await showPage(TirvoInViaggioPage);
      const answers = [1, 2, 3].map(() => new Subject<RetrieveTirvoRealTimeAnswer>());
      answers.forEach((one) => ask.mockReturnValueOnce(one));
      searchFor(page, '1');
      searchFor(page, '2');
      answers[1].next(answer(train('2'), train('2', 9)));
      answers[1].complete();
      answers[0].next(answer(train('1')));
      TestBed.tick();
      expect(page.text('section')).toMatch(/Train 2 .*Tirvo 2 .*Tirvo 2 /);
      searchFor(page, '3');
      page.leave();
      answers[2].error(new ErrorApi({ code: 1000 }));
      expect([push, alerts.showAlertByErrorApi].map(({ mock }) => mock.calls)).toEqual([[], []]);
      expect(coverings).toBe(0);
    });

    it('tells of a failure, and shows no trains of an earlier search', async () => {
      const page = await showPage(TirvoInViaggioPage);
      ask.mockReturnValueOnce(of(answer(train('1'), train('1', 9))));
      searchFor(page, '1');
      const error = new ErrorApi({ code: 1000 });
      ask.mockReturnValueOnce(throwError(() => error));
      searchFor(page, '2');
      expect(alerts.showAlertByErrorApi).toHaveBeenCalledExactlyOnceWith(error, 'REAL_TIME');
      expect(page.text('section')).toContain('Train 2 No results');
      ask.mockReturnValueOnce(of(answer({ ...train('3'), Leg: undefined as never })));
      searchFor(page, '3');
      expect(alerts.showAlert.mock.lastCall?.[1]).toBe('REAL_TIME');
      expect(coverings).toBe(0);
    });
  });

  describe('TirvoInViaggioDetailPage', () => {
    const viewOf = (schedule: TrainSchedule): RealTimeView =>
      TestBed.inject(RealTimeReducers).createRealTimeView(answer(schedule))[0];

    beforeEach(() => void vi.useFakeTimers());
    afterEach(() => void vi.useRealTimers());

    const open = async (schedule: TrainSchedule) => {
      const page = await showPage(TirvoInViaggioDetailPage, { itinerary: viewOf(schedule) });
      const complete = vi.fn(() => Promise.resolve());
      const pull = (): void => {
        const refresher = Object.assign(page.find('ion-refresher')[0], { complete });
        refresher.dispatchEvent(new CustomEvent('ionRefresh'));
      };
      const wait = (msec: number): string => {
        vi.advanceTimersByTime(msec);
        TestBed.tick();
        return page.text('live-train');
      };
      return { page, complete, pull, wait };
    };

    it('is named after its train, and tells when that arrives on the next day', async () => {
      const { page } = await open(train('9631', 22));
      expect(page.text('[role="heading"]')).toBe('Tirvo real time: Tirvo 9631');
      expect(page.text('live-train')).toContain('01:00 +1');
    });

    it('follows the train on the screen, not the other one of its number, and no sooner than it can be seen', async () => {
      const { pull, wait, complete } = await open(train('9631', 20, 4));
      ask.mockReturnValue(of(answer(train('9631', 20, 3, 90), train('9631', 20, 4, 5))));
      pull();
      expect(coverings).toBe(0);
      expect(ask.mock.calls[0]).toMatchObject([{ trainNumber: 9631 }, { timeoutMSec: 10_000, timeoutRetries: 0 }]);
      expect([wait(499), complete.mock.calls.length]).toEqual([expect.stringContaining('On time'), 0]);
      expect([wait(1), complete.mock.calls.length]).toEqual([expect.stringContaining('5 min. delay'), 1]);
    });

    it.each([
      ['fails', () => throwError(() => new ErrorApi({}))],
      ['has no train', () => of(answer())],
    ])('keeps what it knows when a refresh %s', async (_, reply) => {
      const { page, wait } = await open(train('9631'));
      ask.mockImplementation(reply);
      page.tap('itinerary .refresh-button');
      expect(wait(500)).toContain('Tirvo 9631 On time');
      expect(coverings).toBe(0);
    });

    it('ends a refresh when the page is left', async () => {
      const { page, wait } = await open(train('9631'));
      ask.mockReturnValue(of(answer(train('9631', 8, 4, 5))));
      page.tap('itinerary .refresh-button');
      expect(coverings).toBe(1);
      page.leave();
      expect(coverings).toBe(0);
      expect(wait(500)).toContain('On time');
    });
  });
});
