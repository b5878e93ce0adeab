import { inject, Injectable } from '@angular/core';
import { firstValueFrom, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { EditorialContent } from '~/models/api/content-server-messages';
import type { Agent } from '~/models/customer/agent';
import { EditorialFilter } from '~/models/editorial/editorial-filter';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { LoyaltyReward } from '~/models/loyalty/loyalty-reward';
import { CacheKey, CacheSvc } from '~/services/api/cache-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';

const MAX_AGE_MSEC = 600_000;

/** The tickets and other prizes that customers get for their points. Every failure is an `ErrorApi`. */
@Injectable({ providedIn: 'root' })
export class LoyaltyRewardsSvc {
  private readonly auth = inject(AuthSvc);
  private readonly cacheSvc = inject(CacheSvc);
  private readonly editorialSvc = inject(EditorialSvc);

  /** All of them, in the editors' order. */
  getRewardsConfig(): Observable<LoyaltyReward[]> {
    const page = this.editorialSvc.getEditorialContent(EditorialPageName.LOYALTY_REWARDS);
    return this.cacheSvc
      .get(CacheKey.LoyaltyRewardsConfig, page, MAX_AGE_MSEC)
      .pipe(
        map(({ pages }) =>
          this.parseEditorialContent2RewardInfo(
            EditorialFilter.NormalizeEditorialContent(pages[0]?.contents ?? [], this.auth),
          ),
        ),
      );
  }

  /** Those that the customer may see, and can pay unless `includeUnreachable`; with `points`, those of that price. */
  async getTicketRewardsForCustomer(
    customer: Agent,
    points = -1,
    includeUnreachable = false,
    skipLevelFilter = false,
  ): Promise<LoyaltyReward[]> {
    const available = customer.LoyaltyInfo?.AvailableLoyaltyPoints ?? 0;
    const rewards = (await firstValueFrom(this.getRewardsConfig())).filter(
      (reward) => (points <= -1 || reward.points === points) && (includeUnreachable || reward.points <= available),
    );
    if (skipLevelFilter) return rewards;
    return EditorialFilter.GetContentsByFilterLevel(rewards, EditorialFilter.Loyalty2EditorialFilterLevel(this.auth));
  }

  parseEditorialContent2RewardInfo(items: readonly EditorialContent[] | null | undefined): LoyaltyReward[] {
    return (items ?? []).map((item) => ({
      ...item,
      points: Number(item.additionalText_a ?? NaN),
      labelCTA: item.deeplink_name,
    }));
  }
}
