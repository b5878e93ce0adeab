import { Component, computed, input, ViewEncapsulation } from '@angular/core';
import { FieldMessage } from './field-message';
import { FramedControl } from './framed-control';
import { TvFieldButton } from './tv-field-button';

/**
 * The frame of a text field, a choice from a list or a longer text:
 * `<tv-field label="E-mail"><input type="email" autocomplete="email" [formField]="form.email" /></tv-field>`.
 * A button with the attribute `end` stands inside the field.
 */
@Component({
  selector: 'tv-field',
  imports: [FieldMessage],
  template: `
    <label [for]="id">{{ labelText() }}</label>
    <div class="tv-field-control"><ng-content /><ng-content select="[end]" /></div>
    <p field-message [id]="id + '-message'" [message]="message()" [proposal]="proposal()" [hint]="hint()"></p>
  `,
  styleUrl: './tv-field.css',
  encapsulation: ViewEncapsulation.None,
})
export class TvFieldFrame extends FramedControl {
  readonly label = input.required<string>();

  /** The star of a mandatory field stands alike everywhere, and never alone on a line. */
  protected readonly labelText = computed(() => this.label().replace(/\s*\*$/, '\u00a0*'));
}

/** The compiler looks for it beside the list below. */
export { TvFieldButton };

/** For the `imports` of a component with a form: both kinds of field. */
export const TvField = [TvFieldFrame, TvFieldButton] as const;
