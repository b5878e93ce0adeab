import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';

/** The levels in their order; the programme class of each ends in its own word. */
const LEVELS = [
  { css: 'member-program', name: 'Member', consumersOnly: true, toward: 'LOYALTY.LEVELS.MemberToward' },
  { css: 'premium-program', name: 'Premium', consumersOnly: true, toward: '500 pt*' },
  { css: 'privilege-program', name: 'Privilege', consumersOnly: false, toward: '2.000 pt*' },
  { css: 'platinum-program', name: 'Privilege Plus', consumersOnly: false, toward: '5.000 pt*' },
];

/** How far the customer has come on the way through the levels. The operator alone lifts VIP customers: they have none. */
@Component({
  selector: 'loyalty-levels-bar',
  imports: [TranslatePipe, TvIcon],
  template: `
    @if (isVisible()) {
      <div [class]="loyaltyAsCss()">
        <div class="line" [class.corporate]="!isConsumerCtg()">
          <div [class]="'progress-bar ' + barLevelCss()"></div>
        </div>
        <ol>
          @for (level of levels; track level.name; let position = $index) {
            <li [class.reached]="position <= reached()" [attr.aria-current]="position === reached() || null">
              <tv-icon [name]="position <= reached() ? 'icon-kdr-check' : 'icon-kdr-lucchetto'" />
              <b>{{ level.name }}</b>
              @if (isConsumerCtg() || !level.consumersOnly) {
                <small>{{ level.toward | translate }}</small>
              }
            </li>
          }
        </ol>
        <p>{{ 'LOYALTY.POINTS.PromotionLevel' | translate }}</p>
      </div>
    }
  `,
  styleUrls: ['../programme-colours.css', './loyalty-levels-bar.css'],
})
export class LoyaltyLevelsBarComponent {
  readonly customer = input<Agent | null>();

  protected readonly isVisible = computed(() => {
    const customer = this.customer();
    return !!customer?.LoyaltyInfo && !LoyaltyLevelHelper.IsVipLevel(customer.LoyaltyLevel);
  });
  /** Corporate customers and holders of the partner's card start higher up. */
  protected readonly isConsumerCtg = computed(() => {
    const customer = this.customer();
    return !customer?.isAmexHolder && !LoyaltyLevelHelper.IsCorporateLevel(customer?.LoyaltyLevel ?? '');
  });
  protected readonly loyaltyAsCss = computed(() => LoyaltyLevelHelper.AsCss(this.customer()?.LoyaltyLevel ?? ''));
  protected readonly barLevelCss = computed(() => {
    const customer = this.customer();
    return customer ? LoyaltyLevelHelper.AsBarLevelCss(customer) : '';
  });

  protected readonly levels = LEVELS;
  protected readonly reached = computed(() => LEVELS.findIndex(({ css }) => this.loyaltyAsCss().endsWith(css)));
}
