import { inject, Injectable } from '@angular/core';
import { NativePlugins } from './native-plugins';

interface IpAddress {
  ip: string;
}

@Injectable({ providedIn: 'root' })
export class NetworkAddress {
  private readonly native = inject(NativePlugins);

  /** The phone's address on the Wi-Fi, else on the mobile network; null when it tells neither, as in a browser. */
  async read(): Promise<IpAddress | null> {
    return (await this.ask('getWiFiIPAddress')) ?? (await this.ask('getCarrierIPAddress'));
  }

  private async ask(method: string): Promise<IpAddress | null> {
    const address = await this.native.call<IpAddress | undefined>('NetworkInterface', method).catch(() => null);
    return address?.ip ? address : null;
  }
}
