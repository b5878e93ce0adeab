import { Component, input } from '@angular/core';

/**
 * A button that looks like a text field: it shows what was chosen and opens the page or window that changes it.
 * `<button type="button" tv-field="From" (click)="choose()">Roma Termini</button>`
 */
@Component({
  selector: 'button[tv-field]',
  template: `<span class="label">{{ label() }}</span> <ng-content />`,
  styles: `
    :host {
      appearance: none;
      position: relative;
      inline-size: 100%;
      min-block-size: 3.5rem;
      padding: var(--tv-3) var(--tv-4);
      border: 1px solid var(--tv-control);
      border-radius: var(--tv-radius-s);
      background: var(--tv-surface);
      color: inherit;
      font: var(--tv-text-body);
      text-align: start;
      overflow-wrap: anywhere;
      cursor: pointer;
    }
    :host(:active) {
      background: var(--tv-selected);
    }
    :host(:disabled) {
      border-color: var(--ion-border-color);
      background: var(--ion-background-color);
      cursor: default;
    }
    .label {
      position: absolute;
      inset-block-start: -0.55em;
      inset-inline-start: var(--tv-3);
      padding-inline: var(--tv-1);
      background: linear-gradient(var(--tv-surface) 60%, transparent 60%);
      font: var(--tv-text-small);
      /* stays on one line: large text grows only as far as it fits */
      font-size: min(0.8125rem, 5vw);
      line-height: 1;
      white-space: nowrap;
    }
  `,
})
export class TvField {
  readonly label = input.required<string>({ alias: 'tv-field' });
}
