import { inject, Injectable } from '@angular/core';
import { NativePlugins } from './native-plugins';

/** What surrounds the web view on a phone. Each operation tells whether the phone has done it; a browser does nothing. */
@Injectable({ providedIn: 'root' })
export class NativeShell {
  private readonly native = inject(NativePlugins);

  /** Some systems forbid it to apps: what stands on the screen then stays. */
  exitApp(): Promise<boolean> {
    return this.native.attempt('App', 'exitApp');
  }

  hideSplashScreen(): Promise<boolean> {
    return this.native.attempt('SplashScreen', 'hide');
  }

  lockPortrait(): Promise<boolean> {
    return this.native.attempt('ScreenOrientation', 'lock', { orientation: 'portrait-primary' });
  }

  unlockOrientation(): Promise<boolean> {
    return this.native.attempt('ScreenOrientation', 'unlock');
  }

  ignoreSystemTextSize(): Promise<boolean> {
    return this.native.attempt('TextZoom', 'set', { value: 1 });
  }
}
