import { Directive } from '@angular/core';
import { rewriteField } from './rewrite-field';

/** "rOMA" becomes "Roma", and "d'angelo" "D'Angelo": names go on after an apostrophe or a hyphen. */
const titleCase = (text: string) =>
  text.toLowerCase().replace(/(^|[\s'’-])(\p{Letter})/gu, (_, before: string, letter: string) => {
    return before + letter.toUpperCase();
  });

/** Writes names in title case while they are typed. */
@Directive({
  selector: '[inputTitleCase]',
  host: { '(input)': 'correct($event)', '(compositionend)': 'correct($event)' },
})
export class InputTitleCaseDirective {
  /** Phone keyboards put a word together before they hand it over; changed halfway, its letters would double. */
  protected correct(event: Event): void {
    if (!(event as InputEvent).isComposing) rewriteField(event, titleCase);
  }
}
