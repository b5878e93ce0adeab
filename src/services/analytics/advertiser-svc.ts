import { inject, Injectable } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'androidIDFA';

/** The phone's advertising identifier. Once found, it stays for this run of the app. */
@Injectable({ providedIn: 'root' })
export class AdvertiserSvc {
  private readonly native = inject(NativePlugins);

  private isPluginEnabled = false;
  private id = '';

  /** Empty while it is not known. */
  get IDFA(): string {
    return this.id;
  }

  async initOnPlatformReady(): Promise<void> {
    this.isPluginEnabled = await this.native.has(PLUGIN).catch(() => false);
    await this.getAdvID().catch(() => undefined);
  }

  /** Fails as the phone does. */
  async getAdvID(): Promise<string> {
    if (!this.isPluginEnabled || this.id) return this.id;
    const answer = await this.native.call<{ adId?: string; idfa?: string } | undefined>(PLUGIN, 'getAdId');
    this.id = (AppGlobals.platform.isAndroid ? answer?.adId : answer?.idfa) ?? '';
    return this.id;
  }
}
