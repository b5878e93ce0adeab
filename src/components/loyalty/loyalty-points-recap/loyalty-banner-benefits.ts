import { Component, input } from '@angular/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Agent } from '~/models/customer/agent';
import type { BannerBenefit } from '~/models/loyalty/loyalty-level-view';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** What the customer's level gives at the moment. */
@Component({
  selector: 'loyalty-banner-benefits',
  imports: [SafeHtmlPipe, TvIcon],
  template: `
    @if (customer() && bannerBenefits()?.length) {
      <ul>
        @for (benefit of bannerBenefits(); track $index) {
          <li class="tv-outside">
            @if (benefit.icon) {
              <tv-icon [name]="benefit.icon" />
            }
            <span [innerHTML]="benefit.description | safeHtml"></span>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    ul {
      display: grid;
      /* two to a line, one below the other where the text is large */
      grid-template-columns: repeat(auto-fit, minmax(min(100%, max(8rem, 40%)), 1fr));
      gap: var(--tv-3);
      margin: var(--tv-4) 0 0;
      padding: 0;
      list-style: none;
      font: var(--tv-text-small);
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--tv-2);
    }
    span {
      min-inline-size: 0;
      overflow-wrap: anywhere;
    }
    tv-icon {
      color: var(--ion-color-primary);
      font-size: 1.2rem;
    }
  `,
})
export class LoyaltyBannerBenefitsComponent {
  readonly customer = input<Agent | null>();
  readonly bannerBenefits = input<readonly BannerBenefit[]>();
}
