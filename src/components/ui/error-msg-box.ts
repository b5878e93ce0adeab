import { Component } from '@angular/core';
import { TvIcon } from './tv-icon';

/** The error of a form field that can't show one itself: `<error-msg-box><span body>…</span></error-msg-box>`. */
@Component({
  selector: 'error-msg-box',
  imports: [TvIcon],
  template: `<tv-icon name="error-info" /><ng-content select="[body]" />`,
  host: { role: 'alert' },
})
export class ErrorMsgBoxComponent {}
