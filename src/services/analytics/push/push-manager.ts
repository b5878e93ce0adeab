import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, catchError, defer, firstValueFrom, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import { normalizePushData } from '~/models/analytics/push-message';
import type { PushArchiveItem, PushInfo, PushPayload, ReceivedPush } from '~/models/analytics/push-message';
import { PushFlag } from '~/models/device/device-settings';
import type { PushFlagChange } from '~/models/device/device-settings';
import { AppEvent } from '~/models/ui/app-event';
import { RetryStrategy } from '~/services/api/retry-strategy';
import { NotificationSettings } from '~/services/device/notification-settings';
import { Platform } from '~/services/device/platform';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { PushArchiveSvc } from './push-archive-svc';
import { PushPlugin } from './push-plugin';
import type { PushPermission } from './push-plugin';
import { PushRegistration } from './push-registration';

const CLEARING_PAUSE_MSEC = 3_000;

/** Push messages: registers the phone, archives what arrives and tells the shell, which opens what was tapped. */
@Injectable({ providedIn: 'root' })
export class PushManager {
  static readonly CustomConfirmRequired = 'CUSTOM_CONFIRM_REQUIRED';

  private readonly plugin = inject(PushPlugin);
  private readonly registration = inject(PushRegistration);
  private readonly pushArchive = inject(PushArchiveSvc);
  private readonly settings = inject(SettingsSvc);
  private readonly notificationSettings = inject(NotificationSettings);
  private readonly platform = inject(Platform);
  private readonly eventsMng = inject(EventsMng);
  private readonly nav = inject(PageStack);
  private readonly alertUI = inject(AlertUI);

  isPluginReady = false;
  nativePermissionResp: PushPermission = false;
  /** Messages have come while the app was in the background, and nobody was told. */
  hasDeferredNotifications = false;

  private readonly info = new BehaviorSubject<PushInfo>({ token: '', lastPush: null });
  readonly notifier: Observable<PushInfo> = this.info.asObservable();
  private start: Promise<void> | undefined;
  private isListening = false;

  get pushInfo(): PushInfo {
    return this.info.value;
  }

  get currentData(): Readonly<Record<PushFlag, boolean>> | undefined {
    return this.settings.currentData?.push_flags;
  }

  /** At every start, also one that follows a failed one: asks again, but listens only once. */
  initOnPlatformReady(): Promise<void> {
    this.start = this.connect();
    return this.start;
  }

  /** Registers the phone again, since something that the push service knows about it has changed. */
  onEventChange(_reason: 'generic' | 'customer' | 'language' = 'generic'): void {
    if (AppGlobals.platform.isDevice && this.isPluginReady) this.registerQuietly();
  }

  /** Asks for the message whose tap opened the app. */
  async consumeCachedPush(): Promise<void> {
    await this.start;
    if (this.isPluginReady) await this.plugin.consumeCachedPush();
  }

  /** Tells about all that is unread, after a time in the background. */
  async consumeDeferredPush(): Promise<void> {
    this.hasDeferredNotifications = false;
    if (!this.isPluginReady) return;
    const unread = await this.pushArchive.getArchive('timestamp', 'unread');
    if (unread.length) this.publish(unread, 'background');
  }

  async clearAllNotifications(delayMs = CLEARING_PAUSE_MSEC): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve, delayMs));
    await this.plugin.clearAllNotifications();
  }

  canPushDetailVisible({ isClicked }: PushPayload, _appStatus: string): boolean {
    return !!this.nav.active()?.name && isClicked;
  }

  /** Switches push on at the first launch, once the phone lets the app notify; emits once whether it does. */
  enablePushSettings_FirstBoot(): Observable<boolean> {
    return this.pushChannelPolling(true).pipe(
      tap(() => this.enableAll()),
      catchError(() => of(false)),
    );
  }

  /** Whether the phone lets the app notify. With `enabledOnly` it waits a good minute for a yes, and else fails. */
  pushChannelPolling(enabledOnly = false): Observable<boolean> {
    return defer(() => this.arePushEnabledOnDevice()).pipe(
      map((isEnabled) => {
        if (enabledOnly && !isEnabled) throw new Error('[enabledOnlyStrategy ON] channel attivo ma non abilitato');
        return isEnabled;
      }),
      RetryStrategy.GenericRetryStrategy({ scalingDuration: 350, maxRetryAttempts: 20 }),
    );
  }

  arePushEnabledOnDevice(): Promise<boolean> {
    return this.notificationSettings.areEnabled();
  }

  async openNativePushSettings(): Promise<void> {
    await this.notificationSettings.open();
  }

  /** What cannot be registered goes back to what it was; what others have changed meanwhile stays. */
  async setFlags(changes: readonly PushFlagChange[]): Promise<void> {
    const before = this.currentData;
    try {
      await this.settings.updatePushFlags(changes);
      await this.registration.registerDevice();
    } catch {
      const changed = changes.filter(({ key, val }) => before && before[key] !== val);
      await this.settings.updatePushFlags(changed.map(({ key, val }) => ({ key, val: !val }))).catch(() => undefined);
    }
  }

  private async connect(): Promise<void> {
    this.isPluginReady = await this.plugin.isAvailable().catch(() => false);
    if (!this.isPluginReady) return;
    if (AppGlobals.debug.enabled) void this.plugin.setLoggingLevel('VERBOSE');
    this.nativePermissionResp = await this.requestNativePushPermissions();
    this.isPluginReady = this.nativePermissionResp === true || this.needsConfirm;
    if (!this.isPluginReady || this.isListening) return;
    this.isListening = true;
    this.plugin.listen(
      (token) => this.onTokenRefresh(token),
      (push) => void this.onNotificationReceived(push).catch(() => undefined),
    );
  }

  private requestNativePushPermissions(): Promise<PushPermission> {
    return this.plugin.requestPushPermission().catch(() => false);
  }

  private get needsConfirm(): boolean {
    return this.nativePermissionResp === PushManager.CustomConfirmRequired;
  }

  private onTokenRefresh(token: string): void {
    this.info.next({ ...this.pushInfo, token });
    this.registerQuietly();
  }

  private async onNotificationReceived(received: ReceivedPush): Promise<void> {
    const push = normalizePushData(received);
    if (!this.pushArchive.hasMandatoryData(push)) return;
    this.info.next({ ...this.pushInfo, lastPush: push });
    const item = await this.pushArchive.storeOnDb(push);
    if (AppGlobals.platform.isPlatformInPause) {
      if (!push.isClicked) {
        this.hasDeferredNotifications = true;
        return;
      }
      // The tap brings the app back, but some phones deliver the message first.
      await firstValueFrom(this.platform.resume);
    }
    this.publish([item], 'active');
  }

  private publish(data: readonly PushArchiveItem[], appStatus: 'active' | 'background'): void {
    this.eventsMng.publish(AppEvent.PushMessage, { data, params: { appStatus } });
  }

  private registerQuietly(): void {
    this.registration.registerDevice().catch(() => undefined);
  }

  private enableAll(): void {
    void this.setFlags([
      { key: PushFlag.Operative, val: true },
      { key: PushFlag.Commerciali, val: false },
    ]);
    const commercial = [{ key: PushFlag.Commerciali, val: true }];
    if (this.needsConfirm) this.enablePushByConfirm(commercial);
    else void this.setFlags(commercial);
  }

  private enablePushByConfirm(changes: readonly PushFlagChange[]): void {
    this.alertUI.showConfirm('ENABLE_PUSH_COMMERCIAL', 'SETTINGS', { onConfirm: () => void this.setFlags(changes) });
  }
}
