import { DestroyRef, DOCUMENT, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';

/** All that lies over the pages until it is left. Toasts go by themselves. */
export const OVERLAYS = ['ActionSheet', 'Alert', 'Loading', 'Modal', 'Popover'];
const OPEN_OVERLAYS = ['action-sheet', 'alert', 'loading', 'modal', 'popover']
  .map((name) => `ion-${name}:not(.overlay-hidden)`)
  .join();
export const OPEN_OVERLAYS_OR_MENU = `${OPEN_OVERLAYS}, ion-menu.show-menu`;

/** The second tap of a double tap, which would land on what comes to light. */
const SECOND_TAP_MSEC = 350;
/** From the moment a finger touches the screen until the click that it makes. */
const TAP_MSEC = 150;

/** Knows what lies over the pages, and keeps taps away from what comes to light when it closes. */
@Injectable({ providedIn: 'root' })
export class OverlayWatch {
  private readonly document = inject(DOCUMENT);
  private readonly shield = this.document.createElement('div');
  private readonly closings = new Subject<void>();
  private readonly open = signal(false);

  /** Whether a window, an alert, a popover or the loader is open. The menu does not count. */
  readonly isOpen = this.open.asReadonly();

  private shieldedUntil = 0;
  private lifting: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    const end = new AbortController();
    inject(DestroyRef).onDestroy(() => end.abort());
    const on = (event: string, listener: () => void): void =>
      this.document.addEventListener(event, listener, { signal: end.signal });

    for (const name of OVERLAYS) {
      on(`ion${name}WillPresent`, () => this.open.set(true));
      on(`ion${name}WillDismiss`, () => this.ignoreTaps(SECOND_TAP_MSEC));
      on(`ion${name}DidDismiss`, () => this.onClosed());
    }
    on('ionWillClose', () => this.ignoreTaps(SECOND_TAP_MSEC));
    on('ionDidClose', () => this.onClosed());

    this.shield.className = 'tap-shield';
    this.shield.addEventListener('pointerdown', () => this.ignoreTaps(TAP_MSEC));
    // The focus stays where it is.
    this.shield.addEventListener('mousedown', (event) => event.preventDefault());
  }

  /** Ends when nothing lies over the pages, not even the menu. Tells whether anything did. */
  async whenFree(): Promise<boolean> {
    let hasWaited = false;
    while (this.document.querySelector(OPEN_OVERLAYS_OR_MENU)) {
      hasWaited = true;
      await firstValueFrom(this.closings);
    }
    return hasWaited;
  }

  /** For what has moved under a finger, too. */
  ignoreTaps(forMSec = SECOND_TAP_MSEC): void {
    this.shieldedUntil = Math.max(this.shieldedUntil, performance.now() + forMSec);
    if (!this.shield.isConnected) this.document.body.append(this.shield);
    clearTimeout(this.lifting);
    this.lifting = setTimeout(() => this.shield.remove(), this.shieldedUntil - performance.now());
  }

  /** The framework takes the overlay away right after it has told that it is closed. */
  private onClosed(): void {
    setTimeout(() => {
      this.open.set(this.document.querySelector(OPEN_OVERLAYS) !== null);
      this.closings.next();
    });
  }
}
