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

  /** Its phones have a store of their own, and no other. */
  get isHuawei(): boolean {
    return this.manufacturer.toLowerCase().includes('huawei');
  }

  /** Neither fact waits for the other, which the phone may keep to itself. */
  constructor() {
    void this.read('getId', 'identifier').then((id) => (this.uuid = id));
    void this.read('getInfo', 'manufacturer').then((maker) => (this.manufacturer = maker));
  }

  private async read(method: string, field: string): Promise<string> {
    const facts = this.native.call<Partial<Record<string, string>> | undefined>('Device', method);
    return (await facts.catch(() => undefined))?.[field] ?? '';
  }
}
