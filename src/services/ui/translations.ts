import type { EnvironmentProviders } from '@angular/core';
import { inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import type { MissingTranslationHandlerParams, TranslationObject } from '@ngx-translate/core';
import {
  isDict,
  MissingTranslationHandler,
  provideTranslateService,
  TranslateLoader,
  TranslateService,
} from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { from } from 'rxjs';
import type { ByLanguage } from '~/config/language';
import { Language } from '~/config/language';

/** One lazy chunk for each language: the exports are its text files. */
const TEXT_FILES: ByLanguage<() => Promise<Record<string, TranslationObject>>> = {
  it: () => import('~/assets/i18n/it'),
  en: () => import('~/assets/i18n/en'),
};

/** Copies only the sections that several files share: the start waits for this. */
function addTexts(texts: TranslationObject, more: TranslationObject): TranslationObject {
  const all = { ...texts };
  for (const [key, value] of Object.entries(more)) {
    const section = all[key];
    all[key] = isDict(section) && isDict(value) ? addTexts(section, value) : value;
  }
  return all;
}

/** All texts of a language as one dictionary: files that share a section are merged. */
export async function loadTexts(language: Language): Promise<TranslationObject> {
  return Object.values(await TEXT_FILES[language]()).reduce(addTexts, {});
}

class TextsLoader implements TranslateLoader {
  getTranslation(language: string): Observable<TranslationObject> {
    return from(loadTexts(language as Language));
  }
}

/**
 * Both languages have the same keys, so English is fetched as fallback only when a text is missing
 * after all, not at every start of an Italian app.
 */
class EnglishWhenMissing implements MissingTranslationHandler {
  handle({ translateService }: MissingTranslationHandlerParams): undefined {
    if (translateService.getFallbackLang() !== null) return;
    queueMicrotask(() => translateService.setFallbackLang(Language.EN));
  }
}

/** The texts of the app. `use` of `TranslateService` switches the language of all that is on screen. */
export function provideTranslations(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTranslateService({
      loader: { provide: TranslateLoader, useClass: TextsLoader },
      missingTranslationHandler: { provide: MissingTranslationHandler, useClass: EnglishWhenMissing },
    }),
    provideEnvironmentInitializer(() => {
      inject(TranslateService).onLangChange.subscribe(({ lang }) => (document.documentElement.lang = lang));
    }),
  ]);
}
