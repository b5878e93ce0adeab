/*
 * Shows one label as HTML inside a `popover-note`; by default `translate` gives back a key it
 * can't find, which is how a ready text passes through unchanged.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { PopoverNote } from './popover-note';

@Component({
  selector: 'label-info-modal',
  imports: [PopoverNote, SafeHtmlPipe, TranslatePipe],
  template: `
    <popover-note class="loyalty-info-ctx">
      <div class="tv-outside" [innerHTML]="params().label | translate | safeHtml"></div>
    </popover-note>
  `,
})
export class LabelInfoModalComponent {
  /** The label is a translation key or a text. */
  readonly params = input.required<{ readonly label: string }>();
}
