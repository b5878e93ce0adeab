import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ENV } from '~/config/env';
import { Language } from '~/config/language';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import { DateHelper } from '~/models/common/date-helper';
import { StorageKey } from '~/models/device/storage-key';
import { PushManager } from '~/services/analytics/push/push-manager';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { StationSvc } from '~/services/reference/station-svc';
import { VyxConnectionsSvc } from '~/services/reference/content/vyx-connections-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';
import { VyxConnectionsStorage } from '~/services/reference/content/vyx-storage';
import { provideTranslations } from '~/services/ui/translations';
import { UpdateRoute } from '~/store/booking/booking-actions';
import { storeRoute } from '~/store/booking/booking-selectors';
import { rootReducers } from '~/store/root-state';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import type { Fault } from '../../../simulator/frame/faults';
import type { Simulator } from '../../../simulator/simulator';
import { createSimulator } from '../../../simulator/simulator';
import { LanguageChange } from './language-change';

const STATIONS = { at: '/tickets/Stations.aspx' };
const FARE_GRID = { at: 'GetVYXContent', where: { ContentID: ENV.vyx.fareGridID_EN } };
const CONNECTIONS = { at: 'GetVYXContent', where: { ContentID: ENV.vyx.connections_EN } };
/** What the grid says about the first travel class. It follows once the device has stored the grid. */
const TRAVEL_CLASS = 'Comodità al miglior prezzo';

describe('LanguageChange', () => {
  let simulator: Simulator;
  const onEventChange = vi.fn();

  /** What each part of the app says, and what the device has kept for the next launch. */
  const spoken = async () => ({
    texts: TestBed.inject(TranslateService).instant('SETTINGS.LANGUAGE') as string,
    dates: DateHelper.DateToFormat(new Date(2026, 5, 1), 'MMMM'),
    stations: TestBed.inject(StationSvc).findByCode('RM0')?.name,
    departure: TestBed.inject<Store<object>>(Store).selectSignal(storeRoute)().dep?.name,
    fares: TestBed.inject(VyxFareGridsSvc).getFareInfoByFareBasisCode('SJNR')?.classOfService?.displayName,
    travelClass: ProductCatalogue[0].shortDescription,
    connections: TestBed.inject(VyxConnectionsStorage).currentData?.language,
    settings: (await TestBed.inject(KeyValueStore).get<{ language: string }>(StorageKey.DeviceSettings))?.language,
  });

  beforeEach(async () => {
    simulator = createSimulator();
    onEventChange.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(simulator),
        provideTranslations(),
        provideStore(rootReducers),
        { provide: PushManager, useValue: { onEventChange } },
      ],
    });
    await TestBed.inject(SettingsSvc).load();
    await firstValueFrom(TestBed.inject(TranslateService).use(Language.IT));
    DateHelper.setLocale(Language.IT);
    const { inject } = TestBed;
    for (const svc of [inject(StationSvc), inject(VyxFareGridsSvc), inject(VyxConnectionsSvc)]) {
      await svc.setupStorage();
      await firstValueFrom<unknown>(svc.sync());
    }
    TestBed.inject(Store).dispatch(UpdateRoute({ dep: inject(StationSvc).findByCode('RM0') }));
    await vi.waitFor(() => expect(ProductCatalogue[0].shortDescription).toBe(TRAVEL_CLASS));
  });
  afterEach(() => DateHelper.setLocale(Language.IT));

  it('changes all that the app says, tells the push service and forgets what it kept in the old language', async () => {
    const cacheSvc = TestBed.inject(CacheSvc);
    const texts = [CacheKey.MassiveCommunication, CacheKey.LoyaltyCommunication];
    for (const key of texts) cacheSvc.set(key, 'Sciopero');
    cacheSvc.set(CacheKey.Tickets, []);

    expect(await TestBed.inject(LanguageChange).apply(Language.EN)).toBe(true);
    const english = {
      texts: 'Language',
      dates: 'June',
      stations: 'Rome (all stations)',
      departure: 'Rome (all stations)',
      fares: 'Together',
      travelClass: expect.not.stringMatching(TRAVEL_CLASS),
      connections: 'EN',
      settings: 'en',
    };
    await vi.waitFor(async () => expect(await spoken()).toEqual(english));
    expect(onEventChange.mock.calls).toEqual([['language']]);
    expect([...texts, CacheKey.Tickets].filter((key) => cacheSvc.has(key))).toEqual([CacheKey.Tickets]);
  });

  it.each<[string, Fault]>([
    ['the stations', { ...STATIONS, answer: { status: 500 } }],
    ['the connections, after all else has come,', { ...CONNECTIONS, delayMs: 100, answer: { status: 500 } }],
    ['the network', { at: '/', answer: 'networkGone' }],
  ])('leaves everything in the old language when %s fail', async (_, fault) => {
    const before = await spoken();
    simulator.faults.add(fault);
    expect(await TestBed.inject(LanguageChange).apply(Language.EN)).toBe(false);
    expect(await spoken()).toEqual(before);
    expect(onEventChange).not.toHaveBeenCalled();
  });

  it('keeps the old language when the device cannot keep the new one', async () => {
    vi.spyOn(TestBed.inject(KeyValueStore), 'set').mockRejectedValueOnce(new Error('storage full'));
    const before = await spoken();
    expect(await TestBed.inject(LanguageChange).apply(Language.EN)).toBe(false);
    expect(await spoken()).toEqual(before);
    expect(TestBed.inject(SettingsSvc).language()).toBe(Language.IT);
  });

  it('does without a new fare grid', async () => {
    simulator.faults.add({ ...FARE_GRID, answer: { status: 500 } });
    expect(await TestBed.inject(LanguageChange).apply(Language.EN)).toBe(true);
    expect((await spoken()).texts).toBe('Language');
  });
});
