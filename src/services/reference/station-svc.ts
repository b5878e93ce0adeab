import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { catchError, defer, finalize, from, map, of, switchMap, tap, throwError, timeout } from 'rxjs';
import { ENV } from '~/config/env';
import { Culture, Language } from '~/config/language';
import type { StationConfig, StationsAnswer } from '~/models/api/stations-messages';
import { isExpired } from '~/models/common/is-expired';
import { isSameCode } from '~/models/common/is-same-code';
import { JourneyPlace } from '~/models/reference/journey-enums';
import { nearestStation } from '~/models/reference/nearest-station';
import type { StationTargets } from '~/models/reference/place';
import { codeOf } from '~/models/reference/place';
import type { PrefType, Station } from '~/models/reference/station';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { getArrivals, getDepartures } from '~/models/reference/station-markets';
import { ApiBase } from '~/services/api/api-base';
import { GeolocationSvc } from '~/services/device/geolocation-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { StationsStorage } from './stations-storage';

const { BASE_URL: baseUrl, url, expirationMSec } = ENV.api.stations;

/** Keeps the list of stations fresh, and answers the station finder from it. */
@Injectable({ providedIn: 'root' })
export class StationSvc extends ApiBase {
  private readonly stationsStorage = inject(StationsStorage);
  private readonly settings = inject(SettingsSvc);
  private readonly geolocation = inject(GeolocationSvc);

  async setupStorage(): Promise<void> {
    await this.stationsStorage.load();
  }

  /** Fetches the list unless it is fresh. After a failure the stations are those of before. */
  sync(force = false): Observable<true> {
    return defer(() => (force || this.isDue() ? this.refresh() : of(true as const)));
  }

  /** The stations to choose from. */
  getTarget(params: StationFinderParams): StationTargets<Station> {
    const list = this.stationsStorage.stationsNode;
    const { dep } = params.journey;
    if (list && params.placeToShow === JourneyPlace.Departure) return getDepartures(list, params);
    const departure = dep && this.findByCode(codeOf(dep));
    return list && departure ? getArrivals(list, departure, params) : { tirvo: [], whitelabel: [] };
  }

  /** Every station that can carry a mark. */
  getPreferredTarget(): readonly Station[] {
    return this.allStations;
  }

  /** Searches the given stations, or else all, the partners' too. */
  findByCode(code: string, stations = this.allStations): Station | undefined {
    return stations.find((station) => isSameCode(station.code, code));
  }

  updatePreferred(station: Station, pref: PrefType): Promise<void> {
    return this.stationsStorage.updatePreferred(station, pref);
  }

  /** Nothing when the device does not tell where it is. */
  async findNearestStation(stations: readonly Station[]): Promise<Station | undefined> {
    try {
      return nearestStation(await this.geolocation.getCurrentPosition(), stations);
    } catch {
      return undefined;
    }
  }

  private get allStations(): readonly Station[] {
    return [...this.stationsStorage.stationsAll_tirvo, ...this.stationsStorage.stationsAll_whitelabel];
  }

  private isDue(): boolean {
    const { stationsNode, currentData } = this.stationsStorage;
    return !stationsNode || isExpired(currentData?.lastSync ?? 0, expirationMSec);
  }

  private refresh(): Observable<true> {
    const culture = this.settings.language() === Language.EN ? Culture.EN_US : Culture.IT_IT;
    const path = url.replace('{MD5}', this.stationsStorage.checksum).replace('{LANG}', culture);
    return this.get<StationsAnswer>(path, { baseUrl }).pipe(
      switchMap(({ StationConfig }) => this.keep(StationConfig)),
      // One limit for the answer and its writing together.
      timeout(expirationMSec),
      map(() => true as const),
      catchError((failure: unknown) => {
        const contextData = { appMonDetails: 'stations-sync-failed' };
        return throwError(() => Object.assign(this.httpErrorMapping(failure), { contextData }));
      }),
    );
  }

  /** Memory takes a change at once: when its write comes too late, the record of before is put back. */
  private keep(list: StationConfig): Observable<void> {
    const storage = this.stationsStorage;
    const before = storage.currentData ?? {};
    const md5 = list.MD5checksum;
    // Without a checksum nobody knows whether the list is another one.
    const isKnown = !!md5 && md5 === storage.checksum;
    const changes = isKnown ? {} : { stations: storage.prepareToSave(list), md5 };
    let isWritten = false;
    return from(storage.merge({ ...changes, lastSync: Date.now() })).pipe(
      tap(() => (isWritten = true)),
      finalize(() => {
        if (!isWritten) storage.merge(before).catch(() => undefined);
      }),
    );
  }
}
