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

  async requestPushPermission(): Promise<PushPermission> {
    return (await this.native.call<{ value: PushPermission }>(PLUGIN, 'requestPushPermission')).value;
  }

  /**
   * Once in the life of the app: nothing ends it. The token, the phone's address for push messages, comes at once and
   * again whenever it changes.
   */
  listen(onToken: (token: string) => void, onNotification: (push: ReceivedPush) => void): void {
    void Promise.allSettled([
      this.native.listen<{ value: string }>(PLUGIN, 'token', ({ value }) => onToken(value)),
      this.native.listen(PLUGIN, 'notification', onNotification),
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
