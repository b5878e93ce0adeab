import { inject, Injectable, injectAsync } from '@angular/core';
import { PlatformInfo } from '~/services/device/platform-info';
import type { PushManager } from './push-manager';

/** The shell's way to the push messages. A browser gets none, and does not even load their service. */
@Injectable({ providedIn: 'root' })
export class PushOnPhone {
  private readonly platformInfo = inject(PlatformInfo);
  private readonly pushManager = injectAsync(() => import('./push-manager').then((file) => file.PushManager));

  /** Never fails: the shell could do nothing about it. */
  async run(task: (pushManager: PushManager) => unknown): Promise<void> {
    if (!this.platformInfo.isDevice) return;
    try {
      await task(await this.pushManager());
    } catch (failure) {
      console.warn('Push messages do not work', failure);
    }
  }
}
