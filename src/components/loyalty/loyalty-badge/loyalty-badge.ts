/*
 * Turns the code of a loyalty level into a picture, a label and extra lines. Everything is
 * computed from the level input through LoyaltyLevelHelper, except for the Amex line, which the
 * parent switches on by its own input. The conditions are independent, so several lines may stand
 * under one label. The context becomes a class on the container, and with header-profile the
 * picture moves beside the text.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';

/** The sign of a level with its name, and what else the customer is. */
@Component({
  selector: 'loyalty-badge',
  imports: [TranslatePipe],
  template: `
    <span [class]="'badge-container ' + context()">
      @if (badgeSvg(); as file) {
        <img [src]="'./assets/img/loyalty/badges/' + file" alt="" />
      }
      <b>{{ levelLbl() }}</b>
      @if (hasVipLevel()) {
        <small>{{ 'LOYALTY.VIP_HOLDER' | translate }}</small>
      }
      @if (hasCorporateLevel()) {
        <small>{{ 'LOYALTY.CORPORATE_HOLDER' | translate }}</small>
      }
      @if (isAmexOlder()) {
        <small>{{ 'LOYALTY.AMEX_HOLDER' | translate }}</small>
      }
    </span>
  `,
  styles: `
    .badge-container {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--tv-1);
      text-align: center;
    }
    img {
      block-size: 6rem;
    }
    /* beside the picture */
    .header-profile {
      position: relative;
      align-items: start;
      justify-content: center;
      gap: 0;
      min-block-size: 4rem;
      padding-inline-start: calc(4rem + var(--tv-3));
      text-align: start;
    }
    .header-profile img {
      position: absolute;
      inset-inline-start: 0;
      block-size: 4rem;
    }
    b {
      font: var(--tv-text-price);
    }
    small {
      color: var(--tv-muted);
      font: var(--tv-text-small);
    }
  `,
})
export class LoyaltyBadgeComponent {
  /** Where it stands, as a style class. */
  readonly context = input('benefit-table');
  /**
   * An empty string until the parent binds a level, and the helper is asked with that too.
   */
  readonly level = input('');
  readonly isAmexOlder = input(false);

  /**
   * When the helper gives no file name, the image is left out and the label stands alone.
   */
  protected readonly badgeSvg = computed(() => LoyaltyLevelHelper.AsBadge(this.level()));
  protected readonly levelLbl = computed(() => LoyaltyLevelHelper.AsLabel(this.level()));
  /**
   * This and the corporate check only add a line each; picture and label don't depend on them.
   */
  protected readonly hasVipLevel = computed(() => LoyaltyLevelHelper.IsVipLevel(this.level()));
  protected readonly hasCorporateLevel = computed(() => LoyaltyLevelHelper.IsCorporateLevel(this.level()));
}
