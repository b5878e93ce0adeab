import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import { Currency } from '~/models/booking/booking-identity';
import { AmountPipe } from '~/pipes/ui/amount';

/** An amount as plain text that never breaks: "€ 207,70", "5.790 pt." */
@Pipe({ name: 'price', pure: false })
export class PricePipe extends AmountPipe implements PipeTransform {
  override transform(amount: number, currency: Currency | null): string {
    const number = super.transform(amount, currency, false, false);
    const symbol = this.texts.getCurrencyByCode(currency)?.symbol ?? '';
    return (currency === Currency.Euro ? `${symbol}\u00a0${number}` : `${number}\u00a0${symbol}`).trim();
  }
}
