import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { LoyaltyBadgeComponent } from '~/components/loyalty/loyalty-badge/loyalty-badge';
import { WalletPassBadgeComponent } from '~/components/ticket/wallet-pass-badge/wallet-pass-badge';
import { ScreenName } from '~/models/analytics/screen-name';
import { italianNumber } from '~/models/common/italian-number';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyHeaderLayout } from '~/models/loyalty/loyalty-header-layout';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { ScreenOrientation } from '~/services/device/screen-orientation';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';

const { Profile, SimpleCard, SimplePoints, FullLevel } = LoyaltyHeaderLayout;
const LEVELS_WITHOUT_PROGRAMME: readonly string[] = [LoyaltyLevel.Base, LoyaltyLevel.Light];

/** Who the customer is in the loyalty programme: the head of the profile and of every loyalty page. */
@Component({
  selector: 'loyalty-header',
  imports: [IonButton, LoyaltyBadgeComponent, SentenceCasePipe, TranslatePipe, WalletPassBadgeComponent],
  templateUrl: './loyalty-header.html',
  styleUrls: ['../programme-colours.css', './loyalty-header.css'],
})
export class LoyaltyHeaderComponent {
  readonly customer = input<Agent | null>();
  readonly layout = input<LoyaltyHeaderLayout>(Profile);

  private readonly nav = inject(PageStack);
  private readonly windows = inject(Windows);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly orientation = inject(ScreenOrientation);

  /** Of the operator's record of the programme, which a few customers lack. */
  protected readonly level = computed(() => this.customer()?.LoyaltyInfo?.LoyaltyLevel ?? LoyaltyLevel.None);
  protected readonly levelLbl = computed(() => LoyaltyLevelHelper.AsLabel(this.level()));
  protected readonly badgeSvg = computed(() => LoyaltyLevelHelper.AsBadge(this.level()));
  protected readonly isAmexHolder = computed(() => this.customer()?.isAmexHolder ?? false);
  protected readonly isLoyaltyProfileAccessible = computed(() => {
    const customer = this.customer();
    return !!customer?.LoyaltyInfo && !customer.isEmployee() && !LEVELS_WITHOUT_PROGRAMME.includes(this.level());
  });
  protected readonly points = computed(() => {
    const points = this.customer()?.LoyaltyInfo?.AvailableLoyaltyPoints;
    return points === undefined ? null : italianNumber(points);
  });
  protected readonly initial = computed(() => this.customer()?.Name.charAt(0).toUpperCase());
  protected readonly hasCard = computed(() => [Profile, SimpleCard].includes(this.layout()));
  protected readonly layoutType = { Profile, SimplePoints, FullLevel };
  protected readonly loyaltyPass = { type: 'loyalty' } as const;

  loyaltyAsCss(): string {
    return LoyaltyLevelHelper.AsCss(this.customer()?.LoyaltyLevel ?? '');
  }

  goToLoyaltyMenu(): void {
    void this.nav.push(NavPages.LOYALTY_MENU);
  }

  /** The card may be turned to its side, as for a reader at a counter. */
  async showLoyaltyCard(): Promise<void> {
    void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.ProfileLoyaltyCard });
    const card = await this.windows.open(
      'LoyaltyCardContent',
      { customer: this.customer(), cardCss: LoyaltyLevelHelper.AsCss(this.level()) },
      { cssClass: 'tv-modal-full loyalty-card-viewer' },
    );
    const keepUpright = this.orientation.allowTurning();
    await card.willClose;
    keepUpright();
  }
}
