import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { LoyaltyHeaderComponent } from '~/components/loyalty/loyalty-header/loyalty-header';
import { MessageNotifierComponent } from '~/components/ui/message-notifier';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import { Currency } from '~/models/common/currency';
import { LoyaltyConfig } from '~/models/loyalty/loyalty-config';
import type { LoyaltyReward } from '~/models/loyalty/loyalty-reward';
import { LoyaltyPage } from '~/pages/loyalty/loyalty-menu/loyalty-page';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { PlatformInfo } from '~/services/device/platform-info';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { LoyaltyRewardsSvc } from '~/services/loyalty/loyalty-rewards-svc';

/** All that the customer can get for points, now or later. */
@Component({
  selector: 'page-loyalty-rewards',
  imports: [
    IonButton,
    IonContent,
    LoginNotifierComponent,
    LoyaltyHeaderComponent,
    MessageNotifierComponent,
    PriceTextPipe,
    SafeHtmlPipe,
    SentenceCasePipe,
    TranslatePipe,
    TvMenuButton,
    TvPageHeader,
  ],
  templateUrl: './loyalty-rewards.html',
  styleUrl: './loyalty-rewards.css',
})
export class LoyaltyRewardsPage extends LoyaltyPage {
  override readonly screenName = ScreenName.LoyaltyRewards;

  private readonly rewardsSvc = inject(LoyaltyRewardsSvc);
  private readonly ctaRule = inject(EditorialCtaRule);

  protected readonly allRewards = signal<readonly LoyaltyReward[]>([]);
  protected readonly deviceType = inject(PlatformInfo).isTablet ? 'tablet' : 'smartphone';
  protected readonly currencyLYP = Currency.LoyaltyPoint;

  ionViewDidEnter(): void {
    void this.loadRewards();
  }

  isRewardAccessible(reward: LoyaltyReward): boolean {
    const info = this.customer?.LoyaltyInfo;
    return !!info && LoyaltyConfig.IsRewardAccessible(reward, info);
  }

  onItemClick(reward: LoyaltyReward): void {
    this.ctaRule.follow(reward);
  }

  protected pictureOf(reward: LoyaltyReward): string | undefined {
    return reward[`img_${this.deviceType}_b64`];
  }

  protected hasPrice({ points }: LoyaltyReward): boolean {
    return Number.isFinite(points);
  }

  /** What was shown before stays when the catalogue can't be read. */
  private async loadRewards(): Promise<void> {
    if (!this.customer) return;
    try {
      this.allRewards.set(await this.rewardsSvc.getTicketRewardsForCustomer(this.customer, -1, true));
    } catch {
      // Nothing is missed by the customer, who comes back to a fresh try.
    }
  }
}
