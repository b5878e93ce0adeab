import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { Language } from '~/config/language';
import { DateHelper } from '~/models/common/date-helper';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

const asLanguage = (code: string): Language =>
  Object.values(Language).find((language) => language === code.toLowerCase()) ?? Language.EN;

/** The device's language where the app speaks it, else English. */
export const deviceLanguage = (): Language => asLanguage(navigator.language.slice(0, 2));

@Injectable({ providedIn: 'root' })
export class SetupTranslation {
  private readonly translate = inject(TranslateService);
  private readonly settings = inject(SettingsSvc);

  /** Speaks the device's language at the first launch, later the one in the settings, and gives it. */
  async setupTranslation(isFirstRun: boolean): Promise<Language> {
    const language = isFirstRun ? deviceLanguage() : asLanguage(this.settings.language());
    await firstValueFrom(this.translate.use(language));
    DateHelper.setLocale(language);
    return language;
  }
}
