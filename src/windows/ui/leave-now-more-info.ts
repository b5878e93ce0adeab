/*
 * Shows a single translated text as HTML inside a `popover-note`, with no params and no result of
 * its own.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { PopoverNote } from './popover-note';

@Component({
  selector: 'leave-now-more-info',
  imports: [PopoverNote, SafeHtmlPipe, TranslatePipe],
  template: `
    <popover-note class="leave-now-more-info">
      <div [innerHTML]="'BOOKING.LEAVENOW.MORE_INFO' | translate | safeHtml"></div>
    </popover-note>
  `,
})
export class LeaveNowMoreInfoComponent {}
