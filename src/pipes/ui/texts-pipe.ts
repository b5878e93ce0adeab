import { Inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { I18nHelper } from '~/services/ui/i18n-helper';
import { LastAnswer } from './last-answer';

/**
 * Base of the pipes that read texts. They are impure, or a page that stays alive would keep the language in which it
 * was opened.
 */
@Injectable()
export abstract class TextsPipe {
  protected readonly texts: I18nHelper;
  private readonly last = new LastAnswer<string>();

  // eslint-disable-next-line @angular-eslint/prefer-inject -- these pipes are also made by hand
  constructor(@Inject(TranslateService) private readonly translate: TranslateService) {
    this.texts = new I18nHelper(translate);
  }

  /** The text for these arguments, written again only for others or when the language changes. */
  protected remember(args: readonly unknown[], write: () => string): string {
    const language = this.translate.getCurrentLang();
    return this.last.of([language && this.translate.getTranslations(language), ...args], write);
  }
}
