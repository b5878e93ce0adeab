import { TestBed } from '@angular/core/testing';
import { FlowContext } from '~/models/reference/flow-context';
import { JourneyPlace } from '~/models/reference/journey-enums';
import type { City } from '~/models/reference/station';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { StationsStorage } from '~/services/reference/stations-storage';
import { CitiesSvc } from './cities-svc';

const ROMA: City = { stationCode: 'RMT', cityName: 'Roma', arrivalCity: ['MILANO', 'Atlantide', 'Bari'] };
const MILANO: City = { stationCode: 'MC_', cityName: 'Milano', arrivalCity: 'Roma' };
const BARI: City = { stationCode: 'BRC', cityName: 'Bari' };

describe('CitiesSvc', () => {
  it.each<[string, Partial<StationFinderParams>, City[]]>([
    ['all cities to depart from', {}, [ROMA, MILANO, BARI]],
    ['the departures of the routes that a pack allows', { routesGranted: [{ dep: 'mc_', arr: 'RMT' }] }, [MILANO]],
    ['the known cities that the departure reaches', { journey: { dep: ROMA, arr: null } }, [MILANO, BARI]],
    ['the only city that the departure reaches', { journey: { dep: MILANO, arr: null } }, [ROMA]],
    ['no arrival where the departure reaches none', { journey: { dep: BARI, arr: null } }, []],
  ])('offers %s', async (_, params, cities) => {
    const stations = TestBed.inject(StationsStorage);
    await stations.load();
    await stations.merge({ stations: { CarnetInfo: { city: [ROMA, MILANO, BARI] } } as never });
    const target = TestBed.inject(CitiesSvc).getTarget({
      journey: { dep: null, arr: null },
      placeToShow: params.journey ? JourneyPlace.Arrival : JourneyPlace.Departure,
      filter: {},
      context: FlowContext.PRODUCT_SHOP,
      ...params,
    });
    expect(target).toEqual({ tirvo: cities, whitelabel: [] });
  });
});
