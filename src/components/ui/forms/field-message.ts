import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Under a control: what is wrong, or else what helps to fill it in. */
@Component({
  selector: 'p[field-message]',
  imports: [TranslatePipe],
  template: `
    @if (message()) {
      <span class="error">{{ message() | translate: { text: proposal() } }}</span>
    } @else if (hint()) {
      <span>{{ hint() }}</span>
    }
  `,
  host: { class: 'tv-field-message', 'aria-live': 'polite' },
})
export class FieldMessage {
  readonly message = input('');
  /** For the message that proposes something. */
  readonly proposal = input('');
  readonly hint = input('');
}
