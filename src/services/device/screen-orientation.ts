import { inject, Injectable } from '@angular/core';
import { NativeShell } from './native-shell';

/** The app stands upright, but for what is also good to see on the phone's side. */
@Injectable({ providedIn: 'root' })
export class ScreenOrientation {
  private readonly nativeShell = inject(NativeShell);
  private readonly turning = new Set<symbol>();

  /** The screen may turn until the answer is called: the next page asks for it before this one gives it back. */
  allowTurning(): () => void {
    const asked = Symbol();
    this.turning.add(asked);
    if (this.turning.size === 1) void this.nativeShell.unlockOrientation();
    return () => {
      if (this.turning.delete(asked) && this.turning.size === 0) void this.nativeShell.lockPortrait();
    };
  }
}
