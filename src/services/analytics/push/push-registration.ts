import { inject, Injectable } from '@angular/core';
import { INSTALLATION } from '~/config/installation';
import { Language } from '~/config/language';
import { PushRegistrationKey } from '~/models/analytics/push-registration-key';
import { DateHelper } from '~/models/common/date-helper';
import { StorageKey } from '~/models/device/storage-key';
import { ApiBase } from '~/services/api/api-base';
import { AuthSvc } from '~/services/customer/auth-svc';
import { AppVersionSvc } from '~/services/device/app-version-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { PushPlugin } from './push-plugin';

/** Tells the push service whose phone this is, and what may be sent to it. */
@Injectable({ providedIn: 'root' })
export class PushRegistration {
  static readonly AnonymousUserKey = INSTALLATION.anonymousPushUser;

  private readonly plugin = inject(PushPlugin);
  private readonly auth = inject(AuthSvc);
  private readonly settings = inject(SettingsSvc);
  private readonly appVersion = inject(AppVersionSvc);
  private readonly storage = inject(KeyValueStore);

  /** Fails where there is no push service, and when the phone does not tell what has to be sent. */
  async registerDevice(): Promise<void> {
    const parameters = await this.getAdditionalParams();
    if (!(await this.plugin.isAvailable())) throw new Error('This device has no push service');
    await this.plugin.collectPII(parameters);
  }

  async getAdditionalParams(): Promise<Record<PushRegistrationKey, string>> {
    const isCorporate = ApiBase.IsZolvenaCtx();
    const customer = this.auth.isCustomerLogged() ? this.auth.currentInfo.Agent : null;
    const { push_flags: flags, language = Language.IT } = this.settings.currentData ?? {};
    const { version } = await this.appVersion.getRelease();
    const startedAt = await this.storage.get<number>(StorageKey.SessionBootTimestamp);
    return {
      [PushRegistrationKey.CustomerId]: (isCorporate ? customer?.CorporateInfo?.IdPartner : customer?.CustomerId) ?? '',
      [PushRegistrationKey.Commerciali]: String(flags?.commercial ?? false),
      [PushRegistrationKey.Operative]: String(flags?.operative ?? false),
      [PushRegistrationKey.VersioneApp]: version,
      [PushRegistrationKey.UltimoAccesso]: DateHelper.fromTimestampToFormat(
        startedAt || Date.now(),
        'YYYY-MM-DD HH:mm',
      ),
      [PushRegistrationKey.TipoApp]: isCorporate ? 'RadezAverade' : 'TirvoRail',
      [PushRegistrationKey.LinguaNavigazione]: language,
      [PushRegistrationKey.CustomerEmail]: customer?.Email ?? PushRegistration.AnonymousUserKey,
    };
  }
}
