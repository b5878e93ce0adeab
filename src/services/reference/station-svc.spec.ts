import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { Language } from '~/config/language';
import type { Segment } from '~/models/api/booking-records';
import { ErrorApi } from '~/models/api/error-api';
import { FlowContext } from '~/models/reference/flow-context';
import { JourneyPlace } from '~/models/reference/journey-enums';
import type { Station } from '~/models/reference/station';
import { PrefType, StationClass } from '~/models/reference/station';
import { GeolocationSvc } from '~/services/device/geolocation-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { lastValueInVirtualTime, provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { Simulator } from '../../../simulator/simulator';
import { createSimulator } from '../../../simulator/simulator';
import { StationSvc } from './station-svc';
import { StationsStorage } from './stations-storage';

const STATIONS_LIST = '/tickets/Stations.aspx';

describe('The stations', () => {
  let simulator: Simulator;
  let stationSvc: StationSvc;
  let stations: StationsStorage;
  const getCurrentPosition = vi.fn();

  /** The device keeps its records, the app begins anew. */
  async function launch(): Promise<void> {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [provideSimulatedBackEnd(simulator), { provide: GeolocationSvc, useValue: { getCurrentPosition } }],
    });
    stationSvc = TestBed.inject(StationSvc);
    stations = TestBed.inject(StationsStorage);
    await Promise.all([stationSvc.setupStorage(), TestBed.inject(SettingsSvc).load()]);
  }

  const sync = (force = false): Promise<true> => firstValueFrom(stationSvc.sync(force));
  const station = (code: string): Station => stationSvc.findByCode(code)!;
  const requests = () => simulator.log.of(STATIONS_LIST).map(({ query }) => [query['Culture'], query['MD5checksum']]);

  beforeEach(async () => {
    simulator = createSimulator();
    const storage = new KeyValueStore();
    for (const key of await storage.keys()) await storage.remove(key);
    await launch();
  });
  afterEach(() => void vi.useRealTimers());

  it('are fetched again after 30 seconds or on demand, and replaced only when they have changed', async () => {
    await sync();
    await sync();
    expect(requests()).toEqual([['it-IT', '']]);
    const { stations: list, md5 } = stations.currentData!;
    expect(station('RM0').name).toBe('Roma (tutte le stazioni)');

    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 30_000 });
    await sync();
    expect(requests()).toEqual([
      ['it-IT', ''],
      ['it-IT', md5],
    ]);
    expect(stations.currentData).toEqual({ stations: list, md5, lastSync: Date.now() });
    expect(stations.stationsNode).toBe(list);

    await TestBed.inject(SettingsSvc).merge({ language: Language.EN });
    await sync(true);
    expect(requests().at(-1)).toEqual(['en-US', md5]);
    expect(station('RM0').name).toBe('Rome (all stations)');
  });

  it.each([
    ['an error', { status: 500 }],
    ['no answer', 'none' as const],
    ['an unreadable answer', 'brokenJson' as const],
    ['a list without stations', { status: 200, body: '{"StationConfig":{"MD5checksum":"new"}}' }],
  ])('stay as they were after %s', async (_, answer) => {
    await sync();
    const before = stations.currentData;
    simulator.faults.add({ at: STATIONS_LIST, answer });

    const failure: unknown = await lastValueInVirtualTime(stationSvc.sync(true)).catch((error: unknown) => error);
    expect(failure).toBeInstanceOf(ErrorApi);
    expect(failure).toMatchObject({ contextData: { appMonDetails: 'stations-sync-failed' } });
    expect(stations.currentData).toBe(before);
    expect(requests()).toHaveLength(2);
  });

  it('are replaced by each list that comes without a checksum', async () => {
    for (const name of ['Roma', 'Rome']) {
      const StationConfig = {
        ...{ MD5checksum: '', XmlMacInfo: { Mac: [] } },
        XmlStationInfo: { station: [{ code: 'RMT', name }] },
      };
      const body = JSON.stringify({ StationConfig });
      simulator.faults.add({ at: STATIONS_LIST, times: 1, answer: { status: 200, body } });
      await sync(true);
      expect(station('RMT').name).toBe(name);
    }
  });

  it('are fetched again when only their checksum is left, or when the clock was ahead', async () => {
    await sync();
    const { stations: list, lastSync } = stations.currentData!;
    await stations.merge({ stations: null });
    await sync();
    expect(requests().at(-1)).toEqual(['it-IT', '']);
    expect(stations.stationsNode).toEqual(list);

    await stations.merge({ lastSync: lastSync + 365 * 86_400_000 });
    await sync();
    expect(requests()).toHaveLength(3);
  });

  it.each([[[]], [[{ code: 'RMT', name: null }]]])(
    'are fetched again by the next launch when %j is left',
    async (left) => {
      await sync();
      const list = stations.stationsNode!;
      await stations.setValue('stations', { ...list, XmlStationInfo: { station: left as unknown as Station[] } });
      await launch();
      await sync();
      expect(stations.stationsNode).toEqual(list);
    },
  );

  it.each([
    ['without cities and connections', {}],
    [
      'with a city that has no name, and a departure that leads nowhere',
      {
        CarnetInfo: { city: [{ stationCode: 'RMT', cityName: null }] },
        MarketHash: { station: [{ departureStation: 'RMT', arrivalStation: null }] },
      },
    ],
  ])('may come %s', async (_, rest) => {
    const station = [{ code: 'RMT', name: 'Roma Termini', stationClass: StationClass.TRAIN }];
    const StationConfig = { MD5checksum: 'new', XmlStationInfo: { station }, XmlMacInfo: { Mac: [] }, ...rest };
    simulator.faults.add({ at: STATIONS_LIST, answer: { status: 200, body: JSON.stringify({ StationConfig }) } });
    await sync();
    const journey = { dep: station[0], arr: null };
    const request = { journey, placeToShow: JourneyPlace.Arrival, filter: {}, context: FlowContext.BOOKING };
    expect(stationSvc.getTarget(request)).toEqual({ tirvo: [], whitelabel: [] });
    expect(stations.cityAll).toEqual([]);
    await launch();
    expect(stations.stationsAll_tirvo).toHaveLength(1);
  });

  it('keep the traveller’s marks through a new list and a new launch', async () => {
    await sync();
    const before = station('RMT');
    await stationSvc.updatePreferred(before, PrefType.HOME);
    await stationSvc.updatePreferred(station('lcc'), PrefType.ALL);
    await stationSvc.updatePreferred(station('MC_'), PrefType.WORK);
    await stationSvc.updatePreferred(station('MC_'), PrefType.NO);
    await stationSvc.updatePreferred({ ...before, code: 'GONE' }, PrefType.ALL);
    expect(before.preferred).toBe(PrefType.NO);

    const marked = () => stationSvc.getPreferredTarget().filter(({ preferred }) => preferred);
    const expected = [
      { code: 'RMT', preferred: PrefType.HOME, parentMac: 'RM0' },
      { code: 'LCC', preferred: PrefType.ALL },
    ];
    expect(marked()).toMatchObject(expected);
    await launch();
    expect(marked()).toMatchObject(expected);
    await TestBed.inject(SettingsSvc).merge({ language: Language.EN });
    await sync(true);
    expect(marked()).toMatchObject(expected);
    expect(station('RM0')).toMatchObject({ stationClass: StationClass.ALL, parentMac: '', preferred: PrefType.NO });
  });

  it('are found by code and by city, hidden ones too, partners’ only where they are meant', async () => {
    expect([stationSvc.findByCode('RMT'), stations.findStationByCityName('Roma')]).toEqual([undefined, null]);
    await sync();
    expect(['rmo', 'lcc'].map((code) => stationSvc.findByCode(code)?.name)).toEqual(['Roma Ostiense', 'Lecce']);
    expect(['rmo', 'lcc'].map((code) => stations.findStationByCode(code)?.name)).toEqual(['Roma Ostiense', undefined]);
    expect(stations.findStationByCityName('ROMA')?.code).toBe('RMT');

    const runsBetween = (DepartureStation: string, ArrivalStation: string): boolean =>
      stations.checkStationsInJourney({ Segments: [{ DepartureStation, ArrivalStation } as Segment] });
    expect([runsBetween('RMT', 'mc_'), runsBetween('RMT', 'LCC')]).toEqual([true, false]);
  });

  it('tell the one nearest to the device', async () => {
    await sync();
    const candidates = ['MC_', 'BC_', 'SMN'].map(station);
    getCurrentPosition.mockResolvedValue({ latitude: 44.1, longitude: 11.3 });
    expect(await stationSvc.findNearestStation([{ ...candidates[0], lat: undefined }, ...candidates])).toBe(
      candidates[2],
    );
    expect(await stationSvc.findNearestStation([])).toBeUndefined();
    getCurrentPosition.mockRejectedValue(new Error('refused'));
    expect(await stationSvc.findNearestStation(candidates)).toBeUndefined();
  });
});
