import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, of } from 'rxjs';
import type { Observable } from 'rxjs';
import type { PushInfo, PushPayload } from '~/models/analytics/push-message';
import type { PushFlagChange } from '~/models/device/device-settings';
import { NotificationSettings } from '~/services/device/notification-settings';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

/** Push messages. No push SDK is connected yet: the device is never registered, and no message arrives. */
@Injectable({ providedIn: 'root' })
export class PushManager {
  private readonly notificationSettings = inject(NotificationSettings);
  private readonly settings = inject(SettingsSvc);

  readonly notifier: Observable<PushInfo> = new BehaviorSubject<PushInfo>({ token: '', lastPush: null });

  initOnPlatformReady(): void {}

  /** Registers the device again, since something that the push service knows about it has changed. */
  onEventChange(_reason: 'generic' | 'customer' | 'language' = 'generic'): void {}

  /** Asks for the message whose tap opened the app. */
  consumeCachedPush(): void {}

  /** Switches push on at the first launch; emits once whether it is on. */
  enablePushSettings_FirstBoot(): Observable<boolean> {
    return of(false);
  }

  canPushDetailVisible(_push: PushPayload, _appStatus: string): boolean {
    return false;
  }

  arePushEnabledOnDevice(): Promise<boolean> {
    return this.notificationSettings.areEnabled();
  }

  async openNativePushSettings(): Promise<void> {
    await this.notificationSettings.open();
  }

  /** Flags that the device cannot keep go back to what they were. */
  async setFlags(changes: readonly PushFlagChange[]): Promise<void> {
    const before = this.settings.currentData?.push_flags;
    try {
      await this.settings.updatePushFlags(changes);
    } catch {
      if (before) await this.settings.merge({ push_flags: before }).catch(() => undefined);
    }
  }
}
