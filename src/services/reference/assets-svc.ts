import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { defer, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ENV } from '~/config/env';
import type { TrainMapping } from '~/models/booking/seats/train-mapping';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

export interface LocationEntry {
  readonly key: string;
  readonly label: string;
}

export interface LocationData {
  readonly provinces: readonly LocationEntry[];
  readonly nations: readonly LocationEntry[];
  readonly streetTypes: readonly LocationEntry[];
}

type LocationFile = Readonly<Record<'PROVINCES' | 'NATIONS' | 'STREET_TYPES', readonly LocationEntry[]>>;

const byLabel = (entries: readonly LocationEntry[]): LocationEntry[] =>
  [...entries].sort((a, b) => (a.label < b.label ? -1 : Number(a.label > b.label)));

/** Reads the lists that come with the app. */
@Injectable({ providedIn: 'root' })
export class AssetsSvc {
  private readonly http = inject(HttpClient);
  private readonly settings = inject(SettingsSvc);

  load<T>(name: string, folder: string, language?: string): Observable<T> {
    return this.http.get<T>(`assets/${folder}/${name}${language ? `_${language}` : ''}.json`);
  }

  getTrainMapping(): Observable<TrainMapping> {
    return this.load(ENV.seatmap.mapping, 'seatmap');
  }

  /** What address forms offer, in alphabetical order. */
  getLocationData(): Observable<LocationData> {
    return defer(() => this.load<LocationFile>('locations', 'i18n', this.settings.language())).pipe(
      map(({ PROVINCES, NATIONS, STREET_TYPES }) => ({
        provinces: byLabel(PROVINCES),
        nations: byLabel(NATIONS),
        streetTypes: byLabel(STREET_TYPES),
      })),
    );
  }
}
