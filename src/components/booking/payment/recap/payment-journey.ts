import { LowerCasePipe } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { JourneyHead } from '~/components/booking/journey-head/journey-head';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Cart } from '~/models/booking/cart/cart';
import type { RecapJourney } from '~/models/booking/payment/payment-recap';
import { Currency } from '~/models/common/currency';
import { StationClass } from '~/models/reference/station';
import { PayingPaxCountPipe } from '~/pipes/booking/paying-pax-count';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { TrainNumberPipe } from '~/pipes/booking/train-number';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** The boat that is sold with a journey, and the station that stands for the port. */
export interface JourneyBoat {
  /** The boat's service, in words. */
  readonly labelKey: string;
  readonly amount: number;
  readonly from: string;
  readonly to: string;
}

/** A journey that is paid, changed or cancelled: when, where, on which trains, and who travels. */
@Component({
  selector: 'payment-journey',
  imports: [
    LowerCasePipe,
    JourneyHead,
    PayingPaxCountPipe,
    PriceTextPipe,
    SafeHtmlPipe,
    TrainNumberPipe,
    TranslatePipe,
    TvIcon,
  ],
  templateUrl: './payment-journey.html',
  styleUrl: './payment-journey.css',
})
export class PaymentJourney {
  readonly recap = input.required<RecapJourney>();
  readonly cart = input.required<Cart>();
  readonly boat = input<JourneyBoat | null>(null);

  readonly editJourney = output();
  readonly itinerary = output();
  readonly busSeatInfo = output<Event>();
  readonly passengers = output();

  protected readonly euro = Currency.Euro;
  protected readonly journey = computed(() => this.recap().journey);
  protected readonly amount = computed(() => {
    const cart = this.cart();
    return cart.applyRuleShowJourneyAmount() ? cart.getAmountTotalFareOfJourney(this.journey()) : null;
  });
  protected readonly productName = computed(() => {
    const { productUpgradeInfo, productElected } = this.journey();
    return productUpgradeInfo?.productClass ?? productElected?.name;
  });
  protected readonly isPaidByCarnet = computed(() => this.cart().identity.currency === Currency.Carnet);
  protected readonly rides = computed(() =>
    this.journey().changes.sequence.map(({ stationClass }) => ({
      isTrain: stationClass === StationClass.TRAIN,
      isBus: stationClass === StationClass.BUS,
    })),
  );
}
