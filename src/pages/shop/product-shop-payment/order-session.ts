import { computed } from '@angular/core';
import type { StatusRow } from '~/components/booking/payment/recap/payment-status';
import { PaymentsCategoryRuleForProductShop } from '~/models/booking/rules/payment-categories';
import { Currency } from '~/models/common/currency';
import { ApiBase } from '~/services/api/api-base';
import { whileShown } from '~/services/ui/navigation/while-shown';
import { storeAgent } from '~/store/auth/auth-selectors';
import { storeProductShopCart } from '~/store/shop/shop-selectors';

/** What the shop's session means for its payment page. */
export class OrderSession {
  readonly cart = whileShown(storeProductShopCart);
  readonly customer = whileShown(storeAgent);

  readonly isPaidInPoints = computed(() => this.cart().identity.isSessionBuyProduct(Currency.LoyaltyPoint));
  readonly isPaidInEuro = computed(() => this.cart().identity.isSessionBuyProduct(Currency.Euro));
  readonly hasInvoice = computed(() => ApiBase.IsTirvoCtx() && this.isPaidInEuro());
  readonly hasChoice = computed(() => this.isPaidInEuro() && this.cart().amountsRecap.balanceDue > 0);

  readonly categories = computed(() => {
    const { logged, guest } = PaymentsCategoryRuleForProductShop;
    return (this.customer() ? logged : guest).filter(({ ui }) => ui).map(({ key }) => key);
  });

  readonly points = computed(() => this.customer()?.LoyaltyPoints ?? 0);
  readonly lacksPoints = computed(() => this.isPaidInPoints() && this.points() < this.cart().amountsRecap.totalCost);

  readonly pointsRecap = computed((): StatusRow[] => {
    if (!this.isPaidInPoints() || this.lacksPoints()) return [];
    const { totalCost } = this.cart().amountsRecap;
    return [
      { descrKey: 'BOOKING.PAYMENT.LOYALTY_STATUS.totalCurrent', value: this.points() },
      { descrKey: 'BOOKING.PAYMENT.LOYALTY_STATUS.spent_crn', value: totalCost },
      { descrKey: 'BOOKING.PAYMENT.LOYALTY_STATUS.totalUpdated', value: this.points() - totalCost },
    ];
  });
}
