/*
 * Renders the loyalty level and points of AuthSvc's current customer, or nothing as long as no
 * loyalty data has been there. One linked signal holds the last known data; the wrapper's colour
 * class, the level label and the points all derive from it, so they change together.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { italianNumber } from '~/models/common/italian-number';
import type { LoyaltyInfo } from '~/models/customer/agent';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';
import { LoyaltyLevelCssPipe } from '~/pipes/loyalty/loyalty-level-css';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AuthSvc } from '~/services/customer/auth-svc';

/** Level and points of the customer who is logged in. It fits into a button. */
@Component({
  selector: 'loyalty-profile-banner',
  imports: [LoyaltyLevelCssPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  template: `
    @if (loyaltyInfo(); as info) {
      <span [class]="'main-wrapper ' + (info.LoyaltyLevel | loyaltyLevelCss)">
        <span class="tirvo-card-image"><tv-icon name="tirvostar" /></span>
        <span class="facts">
          @if (levelLbl()) {
            <span>
              <small>{{ 'LOYALTY.LEVELS.Level' | translate | sentenceCase }}</small>
              {{ levelLbl() }}
            </span>
          }
          <span class="tv-num">
            <small>{{ 'LOYALTY.POINTS.TirvoLbl' | translate }}</small>
            {{ points() }}
          </span>
        </span>
      </span>
    }
  `,
  styleUrls: ['./programme-colours.css', './loyalty-profile-banner.css'],
})
export class LoyaltyProfileBannerComponent {
  private readonly auth = inject(AuthSvc);

  /** What a payment took is gone at once, which the notifier doesn't tell. Stays after a logout until the page hides the banner. */
  protected readonly loyaltyInfo = linkedSignal({
    source: () => this.auth.currentInfo.Agent?.LoyaltyInfo,
    // On the first run before is undefined, so the value may start as undefined. Later a missing
    // info falls back to the previous value: 1250 points followed by a null customer still give
    // 1250.
    computation: (info, before?: { value: LoyaltyInfo | undefined }) => info ?? before?.value,
  });
  /**
   * An empty label hides the whole level part in the template, as the spec expects for Base.
   */
  protected readonly levelLbl = computed(() => LoyaltyLevelHelper.AsLabel(this.loyaltyInfo()?.LoyaltyLevel ?? ''));
  /**
   * A missing figure counts as 0, and 1250 is shown as 1.250.
   */
  protected readonly points = computed(() => italianNumber(this.loyaltyInfo()?.AvailableLoyaltyPoints ?? 0));
}
