import { Injectable, inject } from '@angular/core';
import type { Route } from '~/models/booking/search/route';
import { JourneyPlace } from '~/models/reference/journey-enums';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import { StationClass } from '~/models/reference/station';
import { VyxSeaConnectionsSvc } from './vyx-sea-connections-svc';

interface BoatOnRoute {
  readonly place: JourneyPlace;
  readonly info: SeaConnectionInfo;
}

@Injectable({ providedIn: 'root' })
export class SeaConnSvc {
  private readonly vyxSvc = inject(VyxSeaConnectionsSvc);

  /** The boat that begins or ends the trip, if any. */
  routeWithBoatChecking({ dep, arr }: Route): BoatOnRoute | null {
    if (dep?.stationClass !== StationClass.BOAT && arr?.stationClass !== StationClass.BOAT) return null;
    const departure = dep && this.vyxSvc.getConnectionByStation(dep.code);
    if (departure) return { place: JourneyPlace.Departure, info: departure };
    const arrival = arr && this.vyxSvc.getConnectionByStation(arr.code);
    return arrival ? { place: JourneyPlace.Arrival, info: arrival } : null;
  }
}
