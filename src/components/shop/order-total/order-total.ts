import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Cart } from '~/models/booking/cart/cart';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { ProductReducers } from '~/services/shop/product-reducers';

/** How many trips an order of the shop brings, and what it costs. */
@Component({
  selector: 'order-total',
  imports: [PriceTextPipe, SentenceCasePipe, TranslatePipe],
  host: { class: 'tv-card' },
  template: `
    <span class="coupons">{{ productCouponsTot() }} Coupon</span>
    <span>{{ 'TICKET.TOTAL' | translate | sentenceCase }}</span>
    <b class="tv-price">{{ cart().amountsRecap.totalCost | priceText: cart().quotationCurrency }}</b>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: var(--tv-1) var(--tv-2);
    }
    .coupons {
      flex: 1;
      white-space: nowrap;
      font-weight: 600;
    }
    b {
      margin-inline-start: auto;
    }
  `,
})
export class OrderTotal {
  readonly cart = input.required<Cart>();

  private readonly productReducers = inject(ProductReducers);

  protected readonly productCouponsTot = computed(() =>
    this.productReducers.getAttribute_couponsTotal(this.cart().product?.ProductAttributes ?? []),
  );
}
