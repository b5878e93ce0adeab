import { DOCUMENT, inject, Injectable } from '@angular/core';

type Entry = 'app' | 'spare';

/**
 * Makes the browser's back button do what the phone's does. One spare entry in the history takes the press, then the
 * app steps forward onto it again. Browsers skip entries made without a tap, so the first tap makes it.
 */
@Injectable({ providedIn: 'root' })
export class BrowserBack {
  private readonly document = inject(DOCUMENT);
  private readonly history = this.document.defaultView!.history;
  private leaving = false;

  listen(): void {
    this.document.addEventListener('click', () => this.keepSpareEntry(), { capture: true });
    this.document.defaultView!.addEventListener('popstate', () => {
      if (this.entry === 'app') this.pressed();
    });
  }

  /** Back to where the user was before the app; without such a page the app stays. */
  leave(): void {
    this.leaving = true;
    this.history.go(this.entry === 'spare' ? -2 : -1);
  }

  private get entry(): Entry | undefined {
    return (this.history.state as { entry?: Entry } | null)?.entry;
  }

  private keepSpareEntry(): void {
    if (this.entry === 'spare') return;
    this.history.replaceState({ entry: 'app' satisfies Entry }, '');
    this.history.pushState({ entry: 'spare' satisfies Entry }, '');
  }

  private pressed(): void {
    this.leaving = false;
    this.document.dispatchEvent(new Event('backbutton'));
    if (!this.leaving) this.history.forward();
  }
}
