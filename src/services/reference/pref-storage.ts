import { inject, Injectable } from '@angular/core';
import { StorageKey } from '~/models/device/storage-key';
import { isSameCode } from '~/models/common/is-same-code';
import { PrefType } from '~/models/reference/station';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';

/** Only marked stations have one: the mark is never `NO`. */
export interface StationPreference {
  readonly code: string;
  readonly preferred: PrefType;
}

export interface PreferredStationsRecord {
  readonly stations: readonly StationPreference[] | null;
}

/** The stations that the traveller marked as home, work or favourite. They belong to the device, not to a customer. */
@Injectable({ providedIn: 'root', useFactory: () => new PrefStorage(inject(KeyValueStore), { stations: null }) })
export class PrefStorage extends StoredRecord<PreferredStationsRecord> {
  protected readonly LOCAL_KEY = StorageKey.StationsPreferred;
  protected override readonly examples = { stations: [{ code: '' }] };

  get stationsPreferred(): readonly StationPreference[] {
    return this.current()?.stations ?? [];
  }

  findByCode(code: string): StationPreference | undefined {
    return this.stationsPreferred.find((preference) => isSameCode(preference.code, code));
  }

  updateItem(code: string, pref: PrefType): Promise<void> {
    return this.setValue(
      'stations',
      pref === PrefType.NO ? this.removePreferred(code) : this.upsertPreferred(code, pref),
    );
  }

  private upsertPreferred(code: string, preferred: PrefType): readonly StationPreference[] {
    const known = this.findByCode(code);
    if (!known) return [...this.stationsPreferred, { code, preferred }];
    return this.stationsPreferred.map((preference) => (preference === known ? { ...known, preferred } : preference));
  }

  private removePreferred(code: string): readonly StationPreference[] {
    return this.stationsPreferred.filter((preference) => !isSameCode(preference.code, code));
  }
}
