import { inject, Injectable } from '@angular/core';
import type { PushArchive } from '~/models/analytics/push-message';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';

@Injectable({ providedIn: 'root', useFactory: () => new PushArchiveStorage(inject(KeyValueStore), { archive: [] }) })
export class PushArchiveStorage extends StoredRecord<PushArchive> {
  protected readonly LOCAL_KEY = StorageKey.PushArchive;
}
