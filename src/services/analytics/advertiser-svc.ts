import { inject, Injectable } from '@angular/core';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'AdvertisingId';
const ALLOWED = 'Authorized';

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

  /** Fails as the phone does. An iPhone asks the traveller once; without a yes it gives an identifier of zeros. */
  async getAdvID(): Promise<string> {
    if (!this.isPluginEnabled || this.id) return this.id;
    const { value } = await this.native.call<{ value: string }>(PLUGIN, 'requestTracking');
    if (value === ALLOWED) this.id = (await this.native.call<{ id: string }>(PLUGIN, 'getAdvertisingId')).id;
    return this.id;
  }
}
