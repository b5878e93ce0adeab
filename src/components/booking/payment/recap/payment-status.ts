import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';
import { Currency } from '~/models/common/currency';
import { PriceTextPipe } from '~/pipes/booking/price-text';

/** A number is one of points. */
export interface StatusRow {
  readonly descrKey: string;
  readonly value: string | number;
}

/** What is left of the points or the carnet that pay; closed until it is asked for. */
@Component({
  selector: 'payment-status',
  imports: [AdCollapsibleDirective, PriceTextPipe, TranslatePipe, TvIcon],
  template: `
    <section class="tv-card" ad-collapsible>
      <h2 class="tv-fold">
        <button type="button" ad-collapse-toggle>
          {{
            (kind() === 'points' ? 'BOOKING.PAYMENT.LOYALTY_STATUS.title' : 'BOOKING.CARNET_STATUS.title') | translate
          }}
          <tv-icon ad-collapse-icon name="chevron-down" />
        </button>
      </h2>
      <dl class="tv-recap" content__wrap>
        @for (row of rows(); track row.descrKey) {
          <div>
            <dt>{{ row.descrKey | translate }}</dt>
            <dd>{{ typeof row.value === 'number' ? (row.value | priceText: points) : row.value }}</dd>
          </div>
        }
      </dl>
    </section>
  `,
  styles: `
    :host {
      display: block;
    }
    .tv-card {
      padding-block: var(--tv-1);
    }
    dl {
      padding-block: var(--tv-2) var(--tv-3);
    }
  `,
})
export class PaymentStatus {
  readonly kind = input.required<'points' | 'carnet'>();
  readonly rows = input<readonly StatusRow[]>([]);

  protected readonly points = Currency.LoyaltyPoint;
}
