import { Component, effect, input, output, signal } from '@angular/core';
import type { ComponentEvent } from '~/models/ui/component-event';

/** The layer must be there for a moment before it fades in, and until it has faded out. */
const FADE_IN_DELAY_MSEC = 10;
const FADE_OUT_MSEC = 500;

/** Dims the page under a panel that slides in. A tap beside the panel closes it; on a keyboard the panel's own button does. */
@Component({
  selector: 'custom-backdrop',
  template: `
    <button
      type="button"
      class="backdrop"
      tabindex="-1"
      aria-hidden="true"
      [class.backdrop-transparent]="transparentBackdrop()"
      [class.backdrop-hidden]="hiddenBackdrop()"
      (click)="backdropClick.emit({ payload: null, emitter: this })"
    ></button>
  `,
  styles: `
    .backdrop {
      position: fixed;
      inset: 0;
      z-index: 10;
      inline-size: 100%;
      border: 0;
      background: rgba(var(--ion-text-color-rgb), 0.45);
      transition: opacity var(--tv-move) var(--tv-ease);
    }
    /* while it fades out, taps reach the page again */
    .backdrop-transparent {
      opacity: 0;
      pointer-events: none;
    }
    .backdrop-hidden {
      display: none;
    }
  `,
})
export class CustomBackdropComponent {
  readonly show = input(false);
  readonly backdropClick = output<ComponentEvent<null, CustomBackdropComponent>>();

  protected readonly transparentBackdrop = signal(true);
  protected readonly hiddenBackdrop = signal(true);

  constructor() {
    effect((onCleanup) => {
      const show = this.show();
      const [first, then] = show
        ? [this.hiddenBackdrop, this.transparentBackdrop]
        : [this.transparentBackdrop, this.hiddenBackdrop];
      first.set(!show);
      const timer = setTimeout(() => then.set(!show), show ? FADE_IN_DELAY_MSEC : FADE_OUT_MSEC);
      onCleanup(() => clearTimeout(timer));
    });
  }
}
