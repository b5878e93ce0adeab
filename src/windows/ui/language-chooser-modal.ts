/*
 * Lists the languages of the app, marks the current one and closes the popover with the one
 * tapped.
 */
import { Component, inject, input } from '@angular/core';
import { Language } from '~/config/language';
import { Popovers } from '~/services/ui/overlays/popovers';

/**
 * Each name is in its own language and is not translated, so it can be recognised whatever
 * language is on.
 */
const LANGUAGES = [
  { lang: Language.IT, name: 'Italiano', flag: './assets/img/flag-it.png' },
  { lang: Language.EN, name: 'English', flag: './assets/img/flag-uk.png' },
];

/** Closes with the language chosen, as `lang`. */
@Component({
  selector: 'language-chooser-modal',
  template: `
    <ul class="lang-menu-ctx tv-list">
      @for (language of languages; track language.lang) {
        <li>
          <button
            type="button"
            class="tv-row"
            [lang]="language.lang"
            [attr.aria-current]="language.lang === params().lang || null"
            (click)="close(language.lang)"
          >
            <img [src]="language.flag" alt="" width="24" height="16" />
            {{ language.name }}
          </button>
        </li>
      }
    </ul>
  `,
})
export class LanguageChooserModal {
  /**
   * Serves only to mark the current row: the others get null for `aria-current`, which removes the
   * attribute.
   */
  readonly params = input.required<{ readonly lang: Language }>();

  protected readonly languages = LANGUAGES;
  private readonly popovers = inject(Popovers);

  /**
   * Tapping the current language closes with it too, so the result needn't be a change.
   */
  protected close(lang: Language): void {
    void this.popovers.close({ lang });
  }
}
