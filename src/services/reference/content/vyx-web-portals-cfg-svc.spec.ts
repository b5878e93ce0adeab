import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { StationSvc } from '~/services/reference/station-svc';
import { StationsStorage } from '~/services/reference/stations-storage';
import { VyxWebPortalsCfgSvc } from './vyx-web-portals-cfg-svc';

describe('VyxWebPortalsCfgSvc', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd()] }));

  it('has everything switched off until it is fetched', () => {
    const svc = TestBed.inject(VyxWebPortalsCfgSvc);
    expect(svc.vyxContent).toEqual({});
    expect(svc.lastDateWithRefundCCDisabled).toBe('19701027');
    expect(svc.uberConfig).toBeNull();
    expect(svc.uberTimeOffset).toEqual({ dropOffOffset: 0, pickupOffset: 0 });
    expect(svc.uberExperienceModeThreshold).toBe(0);
    expect(svc.stationAvailableForUber(['MC_'])).toEqual([]);
    expect(svc.isProductCarnetLoyaltyRetrievable).toBe(false);
    expect(svc.isSnakeModeEnabled).toBe(false);
  });

  it('offers taxis at known stations under the names of the taxi partner', async () => {
    const svc = TestBed.inject(VyxWebPortalsCfgSvc);
    const stations = TestBed.inject(StationSvc);
    const storage = TestBed.inject(StationsStorage);
    await stations.setupStorage();
    await lastValueFrom(svc.sync());
    expect(svc.stationAvailableForUber(['MC_'])).toEqual([]);

    await lastValueFrom(stations.sync());
    expect(svc.uberTimeOffset).toEqual({ dropOffOffset: 30, pickupOffset: 15 });
    expect(svc.stationAvailableForUber(['RMT', 'PDV', 'MC_'])).toEqual([
      { ...storage.findStationByCode('MC_'), name: 'Milano Centrale' },
      { ...storage.findStationByCode('RMT'), name: 'Roma Termini' },
    ]);
  });
});
