import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { Popovers } from '~/services/ui/overlays/popovers';

/** A text in a popover: a tap anywhere on it closes the popover, and so does its button. */
@Component({
  selector: 'popover-note',
  imports: [TranslatePipe, TvIcon],
  template: `
    <div class="text"><ng-content /></div>
    <button type="button" class="tv-icon-button" [attr.aria-label]="'DIALOG.CLOSE' | translate">
      <tv-icon name="close" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: flex-start;
      padding-inline-start: var(--tv-4);
      font: var(--tv-text-body);
    }
    .text {
      flex: 1;
      min-inline-size: 0;
      padding-block: var(--tv-3);
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  host: { '(click)': 'popovers.close()' },
})
export class PopoverNote {
  protected readonly popovers = inject(Popovers);
}
