import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ReplaySubject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { Language } from '~/config/language';
import type { CmpUserStatus } from '~/models/analytics/consent-status';
import { CmpStatusHelper, CmpVendor } from '~/models/analytics/consent-status';
import { NewestAnswer } from '~/models/common/newest-answer';
import { ConsentSdk } from './consent-sdk';

/** The traveller's privacy choices. Until the consent SDK has told them none is known, and none counts as given. */
@Injectable({ providedIn: 'root' })
export class DidomiSvc {
  private readonly sdk = inject(ConsentSdk);
  private readonly translate = inject(TranslateService);

  private readonly statuses = new ReplaySubject<CmpUserStatus>(1);
  /** Begins with the latest choices, once they are known. */
  readonly notifier: Observable<CmpUserStatus> = this.statuses.asObservable();

  /** The latest choices; null while none is known. */
  userStatus: CmpUserStatus | null = null;

  /** This phone's build has the consent SDK, whatever that answers. */
  IsPluginEnabled = false;

  private start?: Promise<void>;
  private IsSDKReady = false;
  private isFollowing = false;
  private readonly answers = new NewestAnswer();

  get isPluginActive(): boolean {
    return this.IsPluginEnabled && this.IsSDKReady;
  }

  /** At every start of the app: reads the choices again, and listens for changes once. */
  initOnPlatformReady(): Promise<void> {
    this.start = this.connect();
    return this.start;
  }

  /** Ends once the choices are known, or will not be. */
  whenRead(): Promise<void> {
    return this.start ?? this.initOnPlatformReady();
  }

  getConsentsEnabled(): Promise<unknown> {
    return this.isPluginActive ? this.sdk.getConsentsEnabled() : Promise.resolve('');
  }

  /** Answers false when the choices cannot be shown. */
  showPreferences(): Promise<unknown> {
    return this.isPluginActive ? this.sdk.showPreferences() : Promise.resolve(false);
  }

  updateSelectedLanguage(): Promise<unknown> {
    if (!this.isPluginActive) return Promise.resolve(false);
    return this.sdk.updateSelectedLanguage(this.translate.getCurrentLang() as Language);
  }

  private async connect(): Promise<void> {
    this.IsPluginEnabled = await this.sdk.isAvailable().catch(() => false);
    if (!this.IsPluginEnabled) return;
    this.IsSDKReady = await this.sdk.onSDKReady().then(
      () => true,
      () => false,
    );
    if (!this.IsSDKReady) return;
    this.followChanges();
    const accept = this.answers.ask();
    await this.getConsentsEnabled().then(
      (status) => accept(() => this.updateUserStatus(status)),
      () => undefined,
    );
  }

  private followChanges(): void {
    if (this.isFollowing) return;
    this.isFollowing = true;
    // A choice is newer than any answer that is still on its way.
    const onChange = (status: unknown) => this.answers.ask()(() => this.updateUserStatus(status));
    this.sdk.onConsentChanged(onChange).catch(() => undefined);
    this.translate.onLangChange.subscribe(() => void this.updateSelectedLanguage().catch(() => undefined));
  }

  /** One that cannot be read changes nothing. */
  private updateUserStatus(told: unknown): void {
    try {
      const status = (typeof told === 'string' ? JSON.parse(told) : told) as CmpUserStatus;
      const isAFConsentsOK = CmpStatusHelper.IsVendorEnabled(CmpVendor.AppsFlyer, status);
      this.userStatus = { ...status, isAFConsentsOK };
      this.statuses.next(this.userStatus);
    } catch {
      return;
    }
  }
}
