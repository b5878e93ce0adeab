import { inject, Injectable } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import { DeviceInfo } from './device-info';
import { NativePlugins } from './native-plugins';
import { PlatformInfo } from './platform-info';

/** The phone's app store. Fails as the phone does, and in a browser. */
@Injectable({ providedIn: 'root' })
export class MarketSvc {
  private readonly native = inject(NativePlugins);
  private readonly platformInfo = inject(PlatformInfo);
  private readonly deviceInfo = inject(DeviceInfo);

  /** Opens the page of an app; of this one when none is named. */
  open(appId = this.ownId()): Promise<void> {
    return this.native.call('NativeMarket', 'openStoreListing', { appId });
  }

  search(terms: string): Promise<void> {
    return this.native.call('NativeMarket', 'search', { terms });
  }

  private ownId(): string {
    if (!this.platformInfo.isAndroid) return `id${AppGlobals.APP_STORE_ID_IOS}`;
    return this.deviceInfo.isHuawei ? AppGlobals.APP_STORE_ID_HUAWEI : AppGlobals.APP_STORE_PACKAGE_ANDROID;
  }
}
