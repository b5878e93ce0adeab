import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { BenefitUxRecap, LoyaltyBenefitMng } from '~/models/booking/ancillaries/loyalty-benefit-mng';

const TEXTS = 'BOOKING.ANCILLARY.LoungeBenefit.';

/** The customer's free lounge accesses, as far as they matter for this booking. */
@Component({
  selector: 'ancillary-loyalty-benefit-info',
  imports: [TranslatePipe, TvIcon],
  template: `
    @if (textKey(); as key) {
      <tv-icon name="star" />
      <p role="status">
        {{ key | translate: { qty: benefit()?.remaining } }}
        @if (mode() === 'asCounter' && benefit()?.benefitData?.multiPax) {
          <small>{{ 'BOOKING.ANCILLARY.LoungeBenefit.multiPax' | translate }}</small>
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--tv-2);
      margin: var(--tv-4) var(--tv-4) calc(-1 * var(--tv-2));
      font: var(--tv-text-label);
    }
    :host:empty {
      display: none;
    }
    tv-icon {
      color: var(--ion-color-secondary);
      font-size: 1.2rem;
    }
    p {
      margin: 0.1rem 0 0;
    }
    small {
      display: block;
      color: var(--tv-muted);
      font: var(--tv-text-small);
    }
  `,
})
export class AncillaryLoyaltyBenefitInfoComponent {
  readonly mode = input.required<BenefitUxRecap['headerMode']>();
  readonly benefit = input<LoyaltyBenefitMng | null>(null);

  protected readonly textKey = computed(() => {
    switch (this.mode()) {
      case 'asNotCovered':
        return `${TEXTS}notCovered`;
      case 'asReminder':
        return `${TEXTS}reminderOnly`;
      case 'asCounter':
        return this.countKey();
      case 'none':
        return '';
    }
  });

  /** Without the customer's accesses there is nothing to count. */
  private countKey(): string {
    const benefit = this.benefit();
    if (!benefit?.benefitData) return '';
    if (benefit.remaining === 0) return `${TEXTS}availability.zero`;
    return `${TEXTS}availability.${benefit.remaining === 1 ? 'one' : 'more'}`;
  }
}
