import { inject, Injectable } from '@angular/core';
import { Platform } from './platform';

/** What the app runs on. The boot copies it into the app's globals. */
@Injectable({ providedIn: 'root' })
export class PlatformInfo {
  private readonly platform = inject(Platform);

  /** In development builds "?device=android" or "?device=ios" in the address makes a browser count as that phone. */
  readonly pretended = ngDevMode ? pretendedSystem() : null;

  readonly isAndroid = this.pretended ? this.pretended === 'android' : this.platform.is('android');
  /** Everything that is not Android, browsers included. */
  readonly isIos = !this.isAndroid;
  readonly isTablet = this.platform.is('tablet');
  readonly isDevice = this.pretended !== null || this.platform.is('capacitor');
  readonly platformVersion = systemVersion(navigator.userAgent);
}

function pretendedSystem(): 'android' | 'ios' | null {
  const system = new URLSearchParams(location.search).get('device');
  return system === 'android' || system === 'ios' ? system : null;
}

/** From "Android 14" or "iPhone OS 17_2"; 0 in a desktop browser. */
function systemVersion(userAgent: string): { major: number; num: number } {
  const version = /(?:Android|\bOS) (\d+(?:[._]\d+)?)/.exec(userAgent)?.[1] ?? '0';
  const num = Number(version.replace('_', '.'));
  return { major: Math.floor(num), num };
}
