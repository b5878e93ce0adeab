/*
 * Shows a picture next to the translated CVV text inside a `popover-note`; its `alt` is empty, so
 * screen readers skip the picture and read the text alone.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PopoverNote } from './popover-note';

@Component({
  selector: 'cvv-info-popover',
  imports: [PopoverNote, TranslatePipe],
  template: `
    <popover-note class="cvv-tutorial-ctx">
      <div>
        <img src="./assets/img/cvv.png" alt="" width="96" height="64" />
        {{ 'BOOKING.PAYMENT.CVV_INFO' | translate }}
      </div>
    </popover-note>
  `,
  styles: `
    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--tv-3);
      white-space: normal;
    }
  `,
})
export class CvvInfoPopover {}
