import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from './tv-icon';

/** The head of a low sheet: its title, however long, and the way out. Stands first in a `.tv-modal-body`. */
@Component({
  selector: 'tv-sheet-header',
  imports: [TranslatePipe, TvIcon],
  template: `
    <h1 class="tv-title">{{ heading() }}</h1>
    <button type="button" class="tv-icon-button" [attr.aria-label]="'DIALOG.CLOSE' | translate" (click)="closed.emit()">
      <tv-icon name="close" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: start;
      justify-content: space-between;
      margin-block: calc(-1 * var(--tv-3)) var(--tv-2);
    }
    h1 {
      min-inline-size: 0;
      /* its first line stands beside the cross */
      padding-block: calc((var(--tv-target) - 1lh) / 2);
      overflow-wrap: anywhere;
    }
    .tv-icon-button {
      margin-inline-end: calc(-1 * var(--tv-3));
    }
  `,
})
export class TvSheetHeader {
  readonly heading = input.required<string>();
  readonly closed = output();
}
