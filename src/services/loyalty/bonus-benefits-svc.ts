import { inject, Injectable } from '@angular/core';
import { defer } from 'rxjs';
import type { Observable } from 'rxjs';
import type { BonusBenefitsPage } from '~/models/api/content-server-messages';
import type { ErrorApi } from '~/models/api/error-api';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyCategory, LoyaltyConfig } from '~/models/loyalty/loyalty-config';
import { ApiBase } from '~/services/api/api-base';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SettingsSvc } from '~/services/device/storage/settings-svc';

/** What the operator's web site says about a customer's points and present benefits. */
@Injectable({ providedIn: 'root' })
export class BonusBenefitsSvc extends ApiBase {
  private readonly settings = inject(SettingsSvc);

  /** A failure comes as a value. */
  getBonusBenefits(customer: Agent, options?: ApiCallOptions): Observable<BonusBenefitsPage | ErrorApi> {
    const { loyaltyBonusBenefits, expirationMSec: timeoutMSec } = this.SITECORE_ENDPOINTS;
    return defer(() => {
      // Customers below the first level belong to no category; their page is the consumers'.
      const category = LoyaltyConfig.Levels.getCategoryInfo(customer.LoyaltyInfo?.LoyaltyLevel)?.ctg;
      const path = loyaltyBonusBenefits.url
        .replace('{CULTURE}', this.settings.language())
        .replace('{CONSUMERTIER}', LoyaltyCategory[category ?? LoyaltyCategory.Consumer])
        .replace('{LEVEL}', customer.LoyaltyLevel);
      return this.get<BonusBenefitsPage>(path, { baseUrl: this.SITECORE_BASE_URL, timeoutMSec, ...options });
    }).pipe(this.failureAsValue());
  }
}
