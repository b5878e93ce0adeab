import { Directive, inject } from '@angular/core';
import { NgControl } from '@angular/forms';
import { rewriteField } from './rewrite-field';

/** Takes the blanks off both ends of a text when its field is left. */
@Directive({ selector: '[trimInputText]', host: { '(change)': 'trim($event)' } })
export class TrimInputTextDirective {
  private readonly control = inject(NgControl, { self: true });

  protected trim(event: Event): void {
    rewriteField(event, this.control, (text) => text.trim());
  }
}
