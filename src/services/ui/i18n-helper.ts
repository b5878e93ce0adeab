import type { TranslateService } from '@ngx-translate/core';

export interface CurrencyTexts {
  readonly symbol: string;
  readonly descr: string;
}

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Wordings that take more than one look at the dictionary. */
export class I18nHelper {
  constructor(private readonly translate: TranslateService) {}

  /**
   * The template with the count for "{{VAL}}" and, for "{{WORD}}", the word that fits it, or the word of the given
   * form. Empty for a count of zero and where the dictionary has no such word.
   */
  oneOrMore(count: number | string | null | undefined, template: string, key: string, form?: string): string {
    const value = Number(count ?? 0);
    const words = this.getItemByKey(key);
    if (!value || !isRecord(words)) return '';
    const word = words[form ?? (value === 1 ? 'one' : 'more')];
    if (typeof word !== 'string' || word === '') return '';
    return template.replace('{{VAL}}', () => String(value)).replace('{{WORD}}', () => word);
  }

  getCurrencyByCode(code: string | null | undefined): CurrencyTexts | undefined {
    const texts = this.getItemByKey(`CURRENCIES.${(code ?? '').toUpperCase()}`);
    return isRecord(texts) ? (texts as unknown as CurrencyTexts) : undefined;
  }

  /** A text, or a whole record where the key names a section. */
  getItemByKey(key: string): unknown {
    return this.translate.instant(key);
  }
}
