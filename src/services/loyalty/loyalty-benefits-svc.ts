import { inject, Injectable } from '@angular/core';
import { defer } from 'rxjs';
import type { Observable } from 'rxjs';
import type { LoyaltyBenefitsContent } from '~/models/api/content-server-messages';
import { ApiBase } from '~/services/api/api-base';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

/** What each level of the programme gives: a file of the operator's web site for each language. */
@Injectable({ providedIn: 'root' })
export class LoyaltyBenefitsSvc extends ApiBase {
  private readonly settings = inject(SettingsSvc);

  sync(): Observable<LoyaltyBenefitsContent> {
    const { url } = this.SITECORE_ENDPOINTS.loyaltyBenefits;
    return defer(() =>
      this.get<LoyaltyBenefitsContent>(url.replace('{LANG}', this.settings.language()), {
        baseUrl: this.SITECORE_BASE_URL,
      }),
    );
  }
}
