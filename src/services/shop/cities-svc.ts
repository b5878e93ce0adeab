import { inject, Injectable } from '@angular/core';
import { isSameCode } from '~/models/common/is-same-code';
import { asList } from '~/models/reference/content-nodes';
import { JourneyPlace } from '~/models/reference/journey-enums';
import type { StationTargets } from '~/models/reference/place';
import { codeOf } from '~/models/reference/place';
import type { City } from '~/models/reference/station';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { StationsStorage } from '~/services/reference/stations-storage';

/** The cities between which travel packs are sold. */
@Injectable({ providedIn: 'root' })
export class CitiesSvc {
  private readonly stationsStorage = inject(StationsStorage);

  /** The cities to choose from. */
  getTarget({ placeToShow, journey: { dep }, routesGranted }: StationFinderParams): StationTargets<City> {
    const tirvo =
      placeToShow === JourneyPlace.Departure ? this.getDepartures(routesGranted) : this.getArrivals(dep && codeOf(dep));
    return { tirvo, whitelabel: [] };
  }

  private getDepartures(routesGranted: StationFinderParams['routesGranted'] = []): readonly City[] {
    const { cityAll } = this.stationsStorage;
    if (!routesGranted.length) return cityAll;
    return cityAll.filter(({ stationCode }) => routesGranted.some(({ dep }) => isSameCode(dep, stationCode)));
  }

  private getArrivals(departure: string | null): City[] {
    const reached = departure ? this.stationsStorage.findCityByCode(departure)?.arrivalCity : null;
    return asList(reached).flatMap((name) => this.stationsStorage.findCityByName(name) ?? []);
  }
}
