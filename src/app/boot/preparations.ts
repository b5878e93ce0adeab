import { inject, Injectable } from '@angular/core';
import { concatMap, from, last, timeout } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import { StorageKey } from '~/models/device/storage-key';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { ReleaseUpdaterSvc } from '~/services/ui/release-updater-svc';
import { DeviceRecords } from './device-records';
import { DeviceServices } from './device-services';
import { SetupTranslation } from './setup-translation';

/** For each step: a storage that never answers must not keep the traveller waiting for ever. */
const PATIENCE_MSEC = 15_000;

/** All that the app does on the device before it calls the back end. */
@Injectable({ providedIn: 'root' })
export class Preparations {
  private readonly storage = inject(KeyValueStore);
  private readonly settings = inject(SettingsSvc);
  private readonly releaseUpdaterSvc = inject(ReleaseUpdaterSvc);
  private readonly deviceServices = inject(DeviceServices);
  private readonly translation = inject(SetupTranslation);
  private readonly deviceRecords = inject(DeviceRecords);

  /** Emits once, at the end. A run that nobody listens to any more takes no further step. */
  run(): Observable<unknown> {
    const steps: readonly (() => unknown)[] = [
      () => this.releaseUpdaterSvc.initOnPlatformReady(),
      () => this.deviceServices.describePlatform(),
      () => this.forgetLastLaunch(),
      () => this.settings.load(),
      () => this.storage.set(StorageKey.SessionBootTimestamp, Date.now()),
      () => this.readRelease(),
      () => this.deviceServices.start(),
      () => this.chooseLanguage(),
      () => this.deviceRecords.load(),
    ];
    return from(steps).pipe(
      concatMap((step) => Promise.resolve().then(step)),
      timeout({ each: PATIENCE_MSEC }),
      last(),
    );
  }

  private async forgetLastLaunch(): Promise<void> {
    const keys = await this.storage.keys();
    const outdated = keys.filter((key) => key.toLowerCase().startsWith('session_'));
    await Promise.all(outdated.map((key) => this.storage.remove(key)));
  }

  private async readRelease(): Promise<void> {
    const { version, build } = await this.releaseUpdaterSvc.setUpdateStatus();
    Object.assign(AppGlobals, { APP_VERSION: version, APP_BUILD: build });
  }

  /** A first launch that failed may have chosen none: then the system is not in the settings either. */
  private async chooseLanguage(): Promise<void> {
    const isFirstRun = this.releaseUpdaterSvc.isBoardingTime || !this.settings.currentData?.os;
    const language = await this.translation.setupTranslation(isFirstRun);
    await this.settings.merge({ language, os: AppGlobals.platform.isIos ? 'ios' : 'android' });
  }
}
