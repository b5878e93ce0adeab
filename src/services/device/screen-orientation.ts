import { inject, Injectable } from '@angular/core';
import { NativeShell } from './native-shell';

/** The app stands upright, but for what is also good to see on the phone's side. */
@Injectable({ providedIn: 'root' })
export class ScreenOrientation {
  private readonly nativeShell = inject(NativeShell);
  private readonly turning = new Set<symbol>();
  private mayTurn = false;

  /** The screen may turn until the answer is called. */
  allowTurning(): () => void {
    const asked = Symbol();
    this.turning.add(asked);
    this.settle();
    return () => {
      this.turning.delete(asked);
      // The next page may ask for it right after this one: the screen must not turn back in between.
      queueMicrotask(() => this.settle());
    };
  }

  private settle(): void {
    const mayTurn = this.turning.size > 0;
    if (mayTurn === this.mayTurn) return;
    this.mayTurn = mayTurn;
    void (mayTurn ? this.nativeShell.unlockOrientation() : this.nativeShell.lockPortrait());
  }
}
