import { LowerCasePipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { JourneyHead } from '~/components/booking/journey-head/journey-head';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Cart } from '~/models/booking/cart/cart';
import { countByType } from '~/models/booking/cart/cart-recap';
import { PaxType } from '~/models/booking/passengers/pax-type';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { PaxFarePricePipe } from '~/pipes/booking/pax-fare-price';
import { PriceTextPipe } from '~/pipes/booking/price-text';

const ICONS: Partial<Record<PaxType, string>> = {
  [PaxType.Senior]: 'senior',
  [PaxType.Child]: 'bambino',
  [PaxType.Infant]: 'infant',
};

/** A journey in the recap of the cart: where to, when, at which fare, and who travels. */
@Component({
  selector: 'cart-journey',
  imports: [JourneyHead, LowerCasePipe, PaxFarePricePipe, PriceTextPipe, TranslatePipe, TvIcon],
  templateUrl: './cart-journey.html',
  styleUrl: './cart-journey.css',
})
export class CartJourney {
  readonly journey = input.required<JourneyView>();
  readonly cart = input.required<Cart>();
  readonly titleKey = input.required<string>();
  readonly showAmounts = input(false);

  protected readonly amount = computed(() => this.cart().getAmountTotalFareOfJourney(this.journey()));
  protected readonly passengers = computed(() =>
    countByType(this.cart().paxs).map((row) => ({ ...row, icon: ICONS[row.type] ?? 'passenger' })),
  );
}
