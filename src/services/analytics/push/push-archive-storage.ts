import { inject, Injectable } from '@angular/core';
import type { PushArchive, PushArchiveItem } from '~/models/analytics/push-message';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { StoredRecord } from '~/services/device/storage/stored-record';

/** Changes read and replace the record in memory in one go, so none can get lost between two others. */
@Injectable({ providedIn: 'root', useFactory: () => new PushArchiveStorage(inject(KeyValueStore), { archive: [] }) })
export class PushArchiveStorage extends StoredRecord<PushArchive> {
  protected readonly LOCAL_KEY = StorageKey.PushArchive;
  protected override readonly examples = { archive: [{ key: '', data: { Notification: {} } }] };

  /** A start that follows a failed one keeps what has arrived since. */
  override async load(): Promise<PushArchive> {
    if (!this.currentData) await super.load();
    await this.cleanExpiredData();
    return this.loaded();
  }

  /** At the start only: nothing disappears from a list that the traveller may be reading. */
  private async cleanExpiredData(): Promise<void> {
    const { archive } = this.loaded();
    const valid = archive.filter(({ data }) => Number(data.Notification.msg_expiry_date) > Date.now());
    if (valid.length < archive.length) await this.setValue('archive', valid);
  }

  /** In the place of an item with the same key, if there is one. */
  async saveItem(item: PushArchiveItem, touch = true): Promise<PushArchiveItem> {
    const saved = touch ? { ...item, updateTime: Date.now() } : item;
    const { archive } = this.loaded();
    const index = archive.findIndex(({ key }) => key === saved.key);
    await this.setValue('archive', index < 0 ? [...archive, saved] : archive.with(index, saved));
    return saved;
  }
}
