/*
 * Derives the values of one product card from two required inputs, the product and the currency of
 * its search. A single computed reads both and asks `ProductReducers` to interpret the attributes
 * and the fare basis, so the whole view is worked out again when either input changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CouponBar } from '~/components/shop/coupon-bar';
import { TvIcon } from '~/components/ui/tv-icon';
import { Currency } from '~/models/common/currency';
import type { Product } from '~/models/shop/product';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { ProductReducers } from '~/services/shop/product-reducers';

/** A travel pack on sale, with the one price that it has. */
@Component({
  selector: 'product-carnet',
  imports: [CouponBar, PriceTextPipe, TranslatePipe, TvIcon],
  templateUrl: './product-carnet.html',
  styleUrl: './product-carnet.css',
})
export class ProductCarnetComponent {
  /** That of the search which has found the product. */
  readonly currency = input.required<Currency>();
  readonly product = input.required<Product>();

  private readonly productReducers = inject(ProductReducers);

  /**
   * A promotion goes before the currency. With a `Price` of 399 and 15000 `LoyaltyPoints`, no
   * promotion gives 399 in euro and 15000 otherwise, while a promotion gives its own price in both
   * cases.
   */
  protected readonly productView = computed(() => {
    const { ProductAttributes: attributes, ProductItem, internal__isBusiness } = this.product();
    // At least one item must be there, since destructuring an empty array throws. Further items
    // are not looked at.
    const [{ ItemAttribute: item, Promotion, Price, LoyaltyPoints }] = ProductItem;
    const { productName, fareInfo } = this.productReducers.getVyxFareInfoByFareBasisCode(item.FareBasis);
    return {
      markedAsBusiness: internal__isBusiness === true,
      depName: item.DepartureCity,
      arrName: item.ArrivalCity,
      isMonoDirectional: this.productReducers.getAttribute_IsMonoDirectional(attributes),
      dowAvailability: this.productReducers.getAttribute_dowAvailability(attributes),
      daysOfValidity: this.productReducers.getAttribute_daysOfValidity(attributes),
      couponsTot: this.productReducers.getAttribute_couponsTotal(attributes),
      productName,
      productCarnetName: fareInfo?.classOfService?.displayName ?? '',
      price: Promotion ? Promotion.PromotionPrice : this.currency() === Currency.Euro ? Price : LoyaltyPoints,
    };
  });
}
