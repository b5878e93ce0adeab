import { inject, Injectable } from '@angular/core';
import { NativePlugins } from './native-plugins';
import { PlatformInfo } from './platform-info';

/** What the phone's own settings say about this app's notifications. */
@Injectable({ providedIn: 'root' })
export class NotificationSettings {
  private readonly native = inject(NativePlugins);
  private readonly platformInfo = inject(PlatformInfo);

  /** False when the phone does not tell; true in a browser, which has no such settings. */
  async areEnabled(): Promise<boolean> {
    if (!this.platformInfo.isDevice) return true;
    const permission = await this.native
      .call<{ receive: string }>('PushNotifications', 'checkPermissions')
      .catch(() => null);
    return permission?.receive === 'granted';
  }

  open(): Promise<boolean> {
    return this.native.attempt('NativeSettings', 'open', {
      optionAndroid: 'app_notification',
      optionIOS: 'appNotification',
    });
  }
}
