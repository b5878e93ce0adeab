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

  /** Neither fact waits for the other, which the phone may keep to itself. */
  constructor() {
    this.read('getId', 'identifier').then((id) => (this.uuid = id), ignore);
    this.read('getInfo', 'manufacturer').then((maker) => (this.manufacturer = maker), ignore);
  }

  private async read<Field extends string>(method: string, field: Field): Promise<string> {
    return (await this.native.call<Partial<Record<Field, string>> | undefined>('Device', method))?.[field] ?? '';
  }
}

const ignore = (): undefined => undefined;
