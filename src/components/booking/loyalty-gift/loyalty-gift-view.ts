import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvNotice } from '~/components/ui/tv-notice';
import type { LoyaltyGiftReceiver } from '~/models/booking/passengers/passengers';
import { nameCase } from '~/models/common/name-case';

/** Tells whoever gives a ticket away how it gets there: before the purchase, and after it. */
@Component({
  selector: 'loyalty-gift-view',
  imports: [TranslatePipe, TvNotice],
  template: `
    @switch (context()) {
      @case ('passenger-view') {
        <tv-notice icon="send-mail">{{ 'BOOKING.LOYALTY_GIFT.DELIVERY_NOTE' | translate }}</tv-notice>
      }
      @case ('thank-you-view') {
        <tv-notice icon="gift">
          <p class="tv-label">{{ 'BOOKING.LOYALTY_GIFT.CONFIRN_NOTE' | translate: { name: giftReceiverName() } }}</p>
          <p>{{ 'BOOKING.LOYALTY_GIFT.FORWARD_NOTE' | translate }}</p>
        </tv-notice>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    p {
      margin: 0;
    }
    p + p {
      margin-block-start: var(--tv-1);
    }
  `,
})
export class LoyaltyGiftViewComponent {
  readonly context = input<'passenger-view' | 'thank-you-view'>('passenger-view');
  readonly giftReceiver = input<Pick<LoyaltyGiftReceiver, 'name' | 'surname'> | null>(null);

  protected readonly giftReceiverName = computed(() => {
    const receiver = this.giftReceiver();
    return receiver ? nameCase(`${receiver.name} ${receiver.surname}`) : '';
  });
}
