import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import { TextsPipe } from './texts-pipe';

@Pipe({ name: 'currencySymbol', pure: false })
export class CurrencySymbolPipe extends TextsPipe implements PipeTransform {
  transform(currency: string | null | undefined): string {
    return this.remember([currency], () => this.texts.getCurrencyByCode(currency)?.symbol ?? '');
  }
}
