import { inject, Injectable } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import { CommonHelper } from '~/models/common/common-helper';
import type { AppRelease } from '~/models/device/device-settings';
import { NativePlugins } from './native-plugins';
import { PlatformInfo } from './platform-info';

/** The release that is running. */
@Injectable({ providedIn: 'root' })
export class AppVersionSvc {
  private readonly platformInfo = inject(PlatformInfo);
  private readonly native = inject(NativePlugins);

  /** The phone knows the installed release; a browser runs the one that was built. Fails as the phone does. */
  async getRelease(): Promise<AppRelease> {
    if (!this.platformInfo.isDevice) return { version: AppGlobals.APP_VERSION, build: AppGlobals.APP_BUILD };
    const { version, build } = await this.native.call<AppRelease>('App', 'getInfo');
    return { version, build };
  }

  /** Whether a is a later version than b. */
  compareVersions(a: string, b: string): boolean {
    return CommonHelper.compareVersionNumbers(a, b) > 0;
  }
}
