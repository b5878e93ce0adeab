import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';

/** For labels that the dictionaries write in capitals: "SIGN UP FOR FREE" becomes "Sign up for free". */
@Pipe({ name: 'sentenceCase' })
export class SentenceCasePipe implements PipeTransform {
  transform(text: string): string {
    return text.toLowerCase().replace(/^.|[!?] +./g, (start) => start.toUpperCase());
  }
}
