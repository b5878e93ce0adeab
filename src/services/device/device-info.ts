import { inject, Injectable } from '@angular/core';
import { NativePlugins } from './native-plugins';

/** Who made this phone and which one it is. All empty in a browser, and until the phone has answered. */
@Injectable({ providedIn: 'root' })
export class DeviceInfo {
  private readonly native = inject(NativePlugins);

  uuid = '';
  manufacturer = '';
  /** Phones no longer tell it to apps. */
  readonly serial = '';

  constructor() {
    this.read().catch(() => undefined);
  }

  private async read(): Promise<void> {
    this.uuid = (await this.native.call<{ identifier: string }>('Device', 'getId')).identifier;
    this.manufacturer = (await this.native.call<{ manufacturer: string }>('Device', 'getInfo')).manufacturer;
  }
}
