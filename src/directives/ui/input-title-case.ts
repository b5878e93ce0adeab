import { Directive } from '@angular/core';
import { nameCase } from '~/models/common/name-case';
import { rewriteField } from './rewrite-field';

/** Writes names in title case while they are typed, each accent in one sign with its letter, as the operator accepts it. */
@Directive({
  selector: '[inputTitleCase]',
  host: { '(input)': 'correct($event)', '(compositionend)': 'correct($event)' },
})
export class InputTitleCaseDirective {
  /** Phone keyboards put a word together before they hand it over; changed halfway, its letters would double. */
  protected correct(event: Event): void {
    if (!(event as InputEvent).isComposing) rewriteField(event, (text) => nameCase(text.normalize()));
  }
}
