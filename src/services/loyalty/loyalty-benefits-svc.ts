import { inject, Injectable } from '@angular/core';
import { defer, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  LoyaltyBenefitsContent,
  LoyaltyBenefitsExtras,
  LoyaltyBenefitsLevel,
} from '~/models/api/content-server-messages';
import { recordsOf } from '~/models/common/records-of';
import { ApiBase } from '~/services/api/api-base';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

/** One line that the editors have spoilt must not keep the others from being shown. */
const withoutMalformed = (content: LoyaltyBenefitsContent | null): LoyaltyBenefitsContent => ({
  levels: recordsOf<LoyaltyBenefitsLevel>(content?.levels).map((level) => ({
    ...level,
    benefits: recordsOf(level.benefits),
  })),
  extras: recordsOf<LoyaltyBenefitsExtras>(content?.extras).map((extras) => ({
    ...extras,
    attributes: recordsOf(extras.attributes, { key: '', value: '' }),
  })),
});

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
    ).pipe(map(withoutMalformed));
  }
}
