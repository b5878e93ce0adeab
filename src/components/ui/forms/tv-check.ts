import { Component, ViewEncapsulation } from '@angular/core';
import { FieldMessage } from './field-message';
import { FramedControl } from './framed-control';

/**
 * A box to tick, a switch (`role="switch"`) or a small round choice, with a label that may be long and hold links:
 * `<tv-check><input type="checkbox" [formField]="form.terms" />I accept the <a href="…">terms</a></tv-check>`.
 */
@Component({
  selector: 'tv-check',
  imports: [FieldMessage],
  template: `
    <label [for]="id">
      <ng-content select="input" />
      <span><ng-content /></span>
    </label>
    <p field-message [id]="id + '-message'" [message]="message()" [hint]="hint()"></p>
  `,
  styleUrl: './tv-check.css',
  encapsulation: ViewEncapsulation.None,
})
export class TvCheck extends FramedControl {}
