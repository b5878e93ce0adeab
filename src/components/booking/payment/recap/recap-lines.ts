import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { RecapLine } from '~/models/booking/cart/cart-recap';
import type { RecapTotal } from '~/models/booking/payment/payment-recap';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';

/** Amounts and their sum: `<dl class="tv-recap" [recapLines]="lines()" [total]="total()"></dl>`. */
@Component({
  selector: 'dl[recapLines]',
  imports: [PriceTextPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  template: `
    @for (line of recapLines(); track $index) {
      <div [class.discount]="line.isDiscount">
        <dt>
          @if (line.isDiscount) {
            <tv-icon name="cartellino-sconto" />
          }
          {{ line.labelKey ? (line.labelKey | translate) : line.name }}
        </dt>
        @if (line.price; as price) {
          <dd>{{ price.amount | priceText: price.currency }}</dd>
        }
      </div>
    }
    @if (total(); as total) {
      <!-- Where changes are read out, an amount alone would not tell what it is. -->
      <div class="total" aria-atomic="true">
        <dt [class.labelSmall]="total.hasSmallLabel">{{ total.labelKey | translate | sentenceCase }}</dt>
        <dd>{{ total.isRefund ? '+ ' : '' }}{{ total.price.amount | priceText: total.price.currency }}</dd>
      </div>
    }
  `,
  styles: `
    .labelSmall {
      font: var(--tv-text-label);
    }
  `,
})
export class RecapLines {
  readonly recapLines = input.required<readonly RecapLine[]>();
  readonly total = input<RecapTotal | null>(null);
}
