import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';

const NAMES = [
  'Tirvo Star Corporate',
  'Tirvo Star',
  'Offerte Star',
  'Tirvo Live',
  'Tirvo GO',
  'Tirvo Connessioni',
  'Tirvo',
  'Travel Pack',
  'American Express',
  'VIP',
  'FAQ',
];

/** For labels that the dictionaries write in capitals: "SIGN UP FOR FREE" becomes "Sign up for free". Names stay as they are. */
@Pipe({ name: 'sentenceCase' })
export class SentenceCasePipe implements PipeTransform {
  transform(text: string): string {
    const calm = text.toLowerCase().replace(/^.|[!?] +./g, (start) => start.toUpperCase());
    return NAMES.reduce((done, name) => done.replace(new RegExp(name, 'gi'), name), calm);
  }
}
