/*
 * Runs the real translation setup with the app's own Italian and English text files, so the
 * expected words are those of the files. Each test first switches the language and waits for its
 * texts, then reads them through `TranslateService` or through `I18nHelper`.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { I18nHelper } from './i18n-helper';
import { provideTranslations } from './translations';

describe('the language', () => {
  let translate: TranslateService;
  const use = (language: string) => firstValueFrom(translate.use(language));

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideTranslations()] });
    // Creating the injector also runs the initializer that listens for language changes, so the
    // page's `lang` follows from the first `use` on.
    translate = TestBed.inject(TranslateService);
  });

  it('changes the texts on screen and the language of the page', async () => {
    await use('it');
    // A signal, read again after each switch: the same one must give the new language's text.
    const text = translate.translate('BOOKING.FREE');
    expect([text(), document.documentElement.lang]).toEqual(['Gratuito', 'it']);
    await use('en');
    expect([text(), document.documentElement.lang]).toEqual(['Free', 'en']);
  });

  it('takes a missing text from English, else shows the key', async () => {
    await use('it');
    // Makes a hole in the Italian texts, as both files have this key. The cast is needed because
    // the signature asks for a string.
    translate.set('BOOKING.FREE', undefined as unknown as string, 'it');
    const text = translate.translate('BOOKING.FREE');
    // The first read finds no fallback language yet and gives the key. It also makes the handler
    // ask for English, whose texts arrive later; hence the wait on the next line.
    expect(text()).toBe('BOOKING.FREE');
    await vi.waitFor(() => expect(text()).toBe('Free'));
    expect(translate.instant('No such key')).toBe('No such key');
  });

  // A count may be a number or a string, and 1 takes the singular. A count of zero or undefined
  // gives an empty text, and so does a key or form that has no words to offer.
  it.each([
    [2, '{{VAL}} {{WORD}}', 'BOOKING.ADT', undefined, '2 Adulti'],
    ['1', '{{VAL}} {{WORD}}', 'BOOKING.ADT', undefined, '1 Adulto'],
    [2, '{{VAL}} {{WORD}}', 'BOOKING.ADT', 'short', '2 adt'],
    [1, '{{WORD}}', 'BOOKING.PAX', undefined, 'Passeggero'],
    [0, '{{VAL}} {{WORD}}', 'BOOKING.ADT', undefined, ''],
    [undefined, '{{VAL}}', 'BOOKING.ADT', undefined, ''],
    [2, '{{VAL}}', 'BOOKING.ADT', 'no such form', ''],
    [2, '{{VAL}}', 'BOOKING.FREE', undefined, ''],
    [2, '{{VAL}}', 'NO.SUCH_KEY', undefined, ''],
  ])('words a count of %s as "%s" of %s', async (count, template, key, form, expected) => {
    await use('it');
    expect(new I18nHelper(translate).oneOrMore(count, template, key, form)).toBe(expected);
  });

  it('knows the currencies by code', async () => {
    await use('it');
    const helper = new I18nHelper(translate);
    // Lower case finds the currency too; an unknown code or null gives undefined instead of
    // throwing.
    expect(helper.getCurrencyByCode('eur')).toEqual({ symbol: '€', descr: 'eur' });
    expect(helper.getCurrencyByCode('XXX')).toBeUndefined();
    expect(helper.getCurrencyByCode(null)).toBeUndefined();
  });
});
