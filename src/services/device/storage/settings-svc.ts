import { computed, inject, Injectable } from '@angular/core';
import { Language } from '~/config/language';
import { CommonHelper } from '~/models/common/common-helper';
import { AppTheme } from '~/models/device/device-settings';
import type { DeviceSettings, PushFlagChange } from '~/models/device/device-settings';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from './key-value-store';
import { StoredRecord } from './stored-record';

export const DEFAULT_SETTINGS: DeviceSettings = {
  theme: AppTheme.Light,
  language: Language.IT,
  os: '',
  release: { version: '0.0.0', build: '0' },
  push_flags: { operative: false, commercial: false },
  lastRatingTS: 0,
};

/** The settings of this device. */
@Injectable({ providedIn: 'root', useFactory: () => new SettingsSvc(inject(KeyValueStore), DEFAULT_SETTINGS) })
export class SettingsSvc extends StoredRecord<DeviceSettings> {
  protected readonly LOCAL_KEY = StorageKey.DeviceSettings;
  protected override readonly examples = { release: { version: '' }, push_flags: {} };

  /** The app's language; Italian until the settings are loaded. */
  readonly language = computed(() => this.current()?.language ?? this.defaults.language);

  /** Remembers the release now running and tells whether it is later than the one that ran before. */
  async updateReleaseInfo(version: string, build: string): Promise<boolean> {
    const before = this.loaded().release.version;
    await this.setValue('release', { version, build });
    return this.isUpdatedRelease(version, before);
  }

  isUpdatedRelease(version: string, before: string): boolean {
    return CommonHelper.compareVersionNumbers(version, before) > 0;
  }

  async updatePushFlags(changes: readonly PushFlagChange[]): Promise<void> {
    const changed = Object.fromEntries(changes.map(({ key, val }) => [key, val]));
    await this.setValue('push_flags', { ...this.loaded().push_flags, ...changed });
  }

  updateLastRatingAttemptTS(): Promise<void> {
    return this.setValue('lastRatingTS', Date.now());
  }
}
