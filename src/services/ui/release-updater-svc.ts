import { inject, Injectable } from '@angular/core';
import { catchError, defer, firstValueFrom, map, of, timeout } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import type { EditorialContent, EditorialPage, ReleaseRule } from '~/models/api/content-server-messages';
import type { AppRelease } from '~/models/device/device-settings';
import { StorageKey } from '~/models/device/storage-key';
import { EditorialAudience, EditorialFilter } from '~/models/editorial/editorial-filter';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { readReleaseRule } from '~/models/ui/release-rules';
import { AppVersionSvc } from '~/services/device/app-version-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { DEFAULT_SETTINGS, SettingsSvc } from '~/services/device/storage/settings-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { AppStatusSvc } from './app-status-svc';

/** How this launch of the app compares with the ones before. */
interface Launch {
  readonly isFirst: boolean;
  readonly isFirstOfRelease: boolean;
  readonly release: string;
  readonly releaseBefore: string;
}

/** A phone that does not tell its release must not hold up the app. */
const PATIENCE_MSEC = 3_000;

const SHOW_ALL: ReleaseRule = {
  release_target: '*',
  show_boarding: true,
  show_signin: true,
  show_boarding_update: true,
  show_signin_update: true,
};

/** Knows the first launch of the app and the first of each release, and what the operator wants to be shown then. */
@Injectable({ providedIn: 'root' })
export class ReleaseUpdaterSvc {
  private readonly settings = inject(SettingsSvc);
  private readonly editorialSvc = inject(EditorialSvc);
  private readonly appVersionSvc = inject(AppVersionSvc);
  private readonly storage = inject(KeyValueStore);

  private release: Promise<AppRelease> | undefined;
  private launch: Launch | undefined;
  private isLaunched = false;
  private rules: EditorialPage | undefined;
  private offers = { boarding: false, signIn: false };

  constructor() {
    inject(AppStatusSvc).stateNotifier.subscribe(({ bootStatus }) => {
      if (bootStatus === 'completedSuccess') this.isLaunched = true;
    });
  }

  /** The first launch of the app on this device. */
  get isBoardingTime(): boolean {
    return this.launch?.isFirst ?? true;
  }

  /** The first launch of a new release, on a device that had another one. */
  get isUpdateTime(): boolean {
    return this.launch?.isFirstOfRelease ?? true;
  }

  get canShowBoarding(): boolean {
    return this.offers.boarding;
  }

  get canShowSignInOnBoot(): boolean {
    return this.offers.signIn;
  }

  /** The welcome slides for guests or for customers. */
  getBoardingContents(guest: boolean): EditorialContent[] {
    const audience = guest ? EditorialAudience.Guest : EditorialAudience.LoyaltyAll;
    return EditorialFilter.GetContentsByFilterLevel(this.rules?.contents, audience);
  }

  initOnPlatformReady(): void {
    this.release = this.readRelease();
  }

  /**
   * Compares this launch with the ones before, and remembers it. Needs the loaded settings. When the app fails to start
   * and is started again, the first answers hold: what they offer has not been shown yet.
   */
  async setUpdateStatus(): Promise<AppRelease> {
    const release = await (this.release ?? this.readRelease());
    const isFirst = (await this.storage.get(StorageKey.BoardingTime)) === null;
    if (!this.launch || this.isLaunched) {
      this.launch = this.compare(isFirst, release.version);
      this.isLaunched = false;
    }
    await this.storage.set(StorageKey.BoardingTime, isFirst);
    await this.settings.updateReleaseInfo(release.version, release.build);
    return release;
  }

  /** Reads what to offer, when it is time for that. Emits once; after a failure nothing is offered. */
  sync(): Observable<void> {
    return defer(() => {
      if (!this.isBoardingTime && !this.isUpdateTime) return of(undefined);
      return this.editorialSvc
        .getEditorialContent(EditorialPageName.RULES_UPDATE)
        .pipe(map(({ pages }) => this.applyRules(pages[0])));
    }).pipe(catchError(() => of(undefined)));
  }

  private readRelease(): Promise<AppRelease> {
    const builtIn = { version: AppGlobals.APP_VERSION, build: AppGlobals.APP_BUILD };
    const release = defer(() => this.appVersionSvc.getRelease()).pipe(timeout(PATIENCE_MSEC));
    return firstValueFrom(release.pipe(catchError(() => of(builtIn))));
  }

  private compare(isFirst: boolean, release: string): Launch {
    const releaseBefore = (this.settings.currentData ?? DEFAULT_SETTINGS).release.version;
    const isFirstOfRelease = !isFirst && this.settings.isUpdatedRelease(release, releaseBefore);
    return { isFirst, isFirstOfRelease, release, releaseBefore };
  }

  private applyRules(page: EditorialPage | undefined): void {
    const { platform, debug } = AppGlobals;
    const rule = page?.context?.[platform.isAndroid ? 'android' : 'ios'];
    if (!rule || !this.launch) return;
    this.rules = page;
    const isTrial = debug.enabled && !platform.isDevice;
    this.offers = readReleaseRule(isTrial ? { ...rule, ...SHOW_ALL } : rule, this.launch) ?? this.offers;
  }
}
