import { Component, computed, input } from '@angular/core';
import { TvIcon } from './tv-icon';

const ICONS = { info: 'info', success: 'success', warning: 'warning', danger: 'error-info', quiet: 'info' };

/** Something to know, beside what it is about; "quiet" is small print without a box. What went wrong is read out. */
@Component({
  selector: 'tv-notice',
  imports: [TvIcon],
  template: `<tv-icon [name]="icon() || standardIcon()" />
    <div><ng-content /></div>`,
  host: { '[class]': 'kind()', '[attr.role]': 'kind() === "danger" ? "alert" : null' },
  styles: `
    :host {
      --ink: var(--ion-color-primary);
      display: flex;
      gap: var(--tv-2);
      padding: var(--tv-3);
      border-radius: var(--tv-radius-s);
      background: var(--tv-selected);
      font: var(--tv-text-small);
      overflow-wrap: anywhere;
    }
    tv-icon {
      margin-block-start: -0.05em;
      color: var(--ink);
      font-size: 1.05rem;
    }
    div {
      flex: 1;
      min-inline-size: 0;
    }
    :host(.success) {
      --ink: var(--ion-color-success);
      background: var(--tv-success-bg);
    }
    :host(.warning) {
      --ink: var(--ion-color-warning);
      background: var(--tv-warning-bg);
    }
    :host(.danger) {
      --ink: var(--ion-color-danger);
      background: var(--tv-danger-bg);
    }
    :host(.quiet) {
      --ink: currentcolor;
      padding: 0;
      background: none;
      color: var(--tv-muted);
    }
  `,
})
export class TvNotice {
  readonly kind = input<keyof typeof ICONS>('info');
  /** In place of the kind's own. */
  readonly icon = input('');

  protected readonly standardIcon = computed(() => ICONS[this.kind()]);
}
