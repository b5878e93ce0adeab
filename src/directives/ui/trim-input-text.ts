import { Directive } from '@angular/core';
import { rewriteField } from './rewrite-field';

/** Takes the blanks off both ends of a text when its field is left. */
@Directive({ selector: '[trimInputText]', host: { '(change)': 'trim($event)' } })
export class TrimInputTextDirective {
  protected trim(event: Event): void {
    rewriteField(event, (text) => text.trim());
  }
}
