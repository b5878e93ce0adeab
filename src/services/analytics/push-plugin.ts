import { inject, Injectable } from '@angular/core';
import type { ReceivedPush } from '~/models/analytics/push-message';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'ACS';

/** May the app notify? Some systems let it notify, but want a question of its own before commercial messages. */
export type PushPermission = boolean | 'CUSTOM_CONFIRM_REQUIRED';

/** The phone's side of the push service. */
@Injectable({ providedIn: 'root' })
export class PushPlugin {
  private readonly native = inject(NativePlugins);

  isAvailable(): Promise<boolean> {
    return this.native.has(PLUGIN);
  }

  requestPushPermission(): Promise<PushPermission> {
    return this.native.call<PushPermission>(PLUGIN, 'requestPushPermission');
  }

  /** Once in the life of the app: nothing ends it. The token is the phone's address for push messages. */
  listen(onToken: (token: string) => void, onNotification: (push: ReceivedPush) => void): void {
    void Promise.allSettled([
      this.native.listen(PLUGIN, 'onGetToken', onToken),
      this.native.listen(PLUGIN, 'onTokenRefresh', onToken),
      this.native.listen(PLUGIN, 'onNotification', onNotification),
    ]);
  }

  /** What the push service does with it, is its own affair. */
  async collectPII(parameters: Readonly<Record<string, string>>): Promise<void> {
    await this.native.attempt(PLUGIN, 'collectPII', parameters);
  }

  /** Delivers the message whose tap opened the app, if one did, like any other. */
  async consumeCachedPush(): Promise<void> {
    await this.native.attempt(PLUGIN, 'consumeCachedPush');
  }

  async clearAllNotifications(): Promise<void> {
    await this.native.attempt(PLUGIN, 'clearAllNotifications');
  }

  async setLoggingLevel(level: 'VERBOSE'): Promise<void> {
    await this.native.attempt(PLUGIN, 'setLoggingLevel', { level });
  }
}
