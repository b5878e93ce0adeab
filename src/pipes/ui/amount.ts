import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import { Currency } from '~/models/common/currency';
import { CommonHelper } from '~/models/common/common-helper';
import { italianNumber } from '~/models/common/italian-number';
import { TextsPipe } from './texts-pipe';

/** Markup for `[innerHTML]`: "<small>€</small> 12.345,50", "15.000 <small>pt.</small>", "-" for no amount. */
@Pipe({ name: 'amount', pure: false })
export class AmountPipe extends TextsPipe implements PipeTransform {
  transform(amount: number | null | undefined, currency?: string | null, withSign = false, withSymbol = true): string {
    return this.remember([amount, currency, withSign, withSymbol], () => {
      if (amount == null || Number.isNaN(amount)) return '-';
      const decimals = currency === Currency.Euro ? 2 : 0;
      const value = CommonHelper.RoundToDecimals(amount, decimals);
      const number = italianNumber(withSign ? Math.abs(value) : value, decimals);
      const text = withSymbol ? this.addSymbol(number, currency) : number;
      return withSign ? `<small>${value < 0 ? '-' : '+'} </small> ${text}` : text;
    });
  }

  private addSymbol(number: string, currency: string | null | undefined): string {
    if (currency !== Currency.Euro && currency !== Currency.LoyaltyPoint) return number;
    const symbol = this.texts.getCurrencyByCode(currency)?.symbol;
    if (!symbol) return number;
    return currency === Currency.Euro ? `<small>${symbol}</small> ${number}` : `${number} <small>${symbol}</small>`;
  }
}
