import { Component, input, output } from '@angular/core';

/** A dot for each slide, which leads there. */
@Component({
  selector: 'tv-pager',
  template: `
    @for (label of labels(); track $index) {
      <button
        type="button"
        [attr.aria-label]="label"
        [attr.aria-current]="$index === current() || null"
        (click)="picked.emit($index)"
      ></button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
    }
    button {
      appearance: none;
      display: grid;
      flex: 0 1 var(--tv-target);
      place-items: center;
      block-size: var(--tv-target);
      padding: 0;
      border: 0;
      background: none;
      cursor: pointer;
    }
    button::before {
      content: '';
      inline-size: 0.75rem;
      block-size: 0.75rem;
      border-radius: var(--tv-radius-full);
      background: var(--tv-control);
      scale: 0.6;
      transition: scale var(--tv-move) var(--tv-ease);
    }
    /* round the dot, not round the room for a finger */
    button:focus-visible {
      outline: none;
    }
    button:focus-visible::before {
      outline: var(--tv-focus);
      outline-offset: 3px;
    }
    button[aria-current]::before {
      background: var(--ion-color-primary);
      scale: 1;
    }
  `,
})
export class TvPager {
  /** What each slide is about. */
  readonly labels = input.required<readonly string[]>();
  readonly current = input.required<number>();
  readonly picked = output<number>();
}
