import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CarnetRoute } from '~/components/shop/carnet-route';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Product } from '~/models/shop/product';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { ProductReducers } from '~/services/shop/product-reducers';

/** Whoever will travel with the pack. */
export interface CarnetHolder {
  readonly name: string;
  readonly surname: string;
  readonly email: string;
}

/** A pack of trips that is being bought. */
@Component({
  selector: 'carnet-body',
  imports: [CarnetRoute, DateFormatPipe, TranslatePipe, TvIcon],
  templateUrl: './carnet-body.html',
  styleUrls: ['../carnet-facts.css', './carnet-body.css'],
})
export class CarnetBodyComponent {
  /** With the one item that was chosen. */
  readonly model = input.required<Product | null>();
  readonly pax = input<CarnetHolder | null>();

  private readonly productReducers = inject(ProductReducers);

  /** What is bought now is good from today. */
  protected readonly activationDate = new Date();
  protected readonly carnetView = computed(() => {
    const product = this.model();
    const item = product?.ProductItem[0]?.ItemAttribute;
    if (!product || !item) return null;
    const { ProductAttributes: attributes, internal__isBusiness: markedAsBusiness = false } = product;
    const { productName, fareInfo } = this.productReducers.getVyxFareInfoByFareBasisCode(item.FareBasis);
    return {
      markedAsBusiness,
      depName: item.DepartureCity,
      arrName: item.ArrivalCity,
      isMonoDirectional: this.productReducers.getAttribute_IsMonoDirectional(attributes),
      dowAvailability: this.productReducers.getAttribute_dowAvailability(attributes),
      daysOfValidity: this.productReducers.getAttribute_daysOfValidity(attributes),
      productName,
      productCarnetName: fareInfo?.classOfService?.displayName ?? '',
    };
  });
}
