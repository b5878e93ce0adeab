import { TitleCasePipe } from '@angular/common';
import type { ElementRef } from '@angular/core';
import { afterRenderEffect, Component, computed, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { afterPaint } from '~/services/ui/after-paint';
import { rowsInSteps } from '~/components/ui/rows-in-steps';
import { TvIcon } from '~/components/ui/tv-icon';
import { UnfoldsDirective } from '~/directives/ui/unfolds';
import { ScreenName } from '~/models/analytics/screen-name';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { ProductUpsell, UpsellFareView } from '~/models/booking/fares/upsell-fares';
import { sortProductsBySequence } from '~/models/booking/fares/upsell-fares';
import type { ProductClass } from '~/models/booking/fares/product-catalogue';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import type { ComponentEvent } from '~/models/ui/component-event';
import type { FarePolicyView } from '~/pipes/booking/fare-policy';
import { FarePolicyPipe } from '~/pipes/booking/fare-policy';
import { PaxFareAmountPipe } from '~/pipes/booking/pax-fare-amount';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { Windows } from '~/services/ui/overlays/windows';
import { FareDetails } from './fare-details';

/** A chosen train with its fares. */
export interface UpsellData {
  readonly faresInProductList: readonly ProductUpsell[];
  readonly journey: JourneyView;
}

const TOP_ICONS = 5;
const CLASSES_AT_ONCE = 1;
let panels = 0;

/** The fares of a train, class by class, of which the traveller picks one. */
@Component({
  selector: 'upsell-fare',
  imports: [
    DateFormatPipe,
    FareDetails,
    FarePolicyPipe,
    PaxFareAmountPipe,
    PriceTextPipe,
    SentenceCasePipe,
    TitleCasePipe,
    TranslatePipe,
    TvIcon,
    UnfoldsDirective,
  ],
  templateUrl: './upsell-fare.html',
  styleUrls: ['../panel.css', './upsell-fare.css'],
  host: { '[class.hide]': '!isVisible()' },
})
export class UpsellFareComponent {
  /** A new record shows its fares with none of them picked. */
  readonly datasource = input.required<UpsellData | null>();
  readonly identity = input.required<BookingIdentity>();
  readonly isVisible = input(true);

  readonly upsellFare = output<ComponentEvent<UpsellFareView, UpsellFareComponent>>();

  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly windows = inject(Windows);
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');

  /** Two results pages may stand one over the other: their fares must not share a group. */
  protected readonly group = `fares-${++panels}`;
  protected readonly products = computed(() => sortProductsBySequence(this.datasource()?.faresInProductList ?? []));
  protected readonly productsDrawn = rowsInSteps(
    this.products,
    CLASSES_AT_ONCE,
    ({ product }) => product.suggestedFare.fareSellKey,
    0,
  );
  protected readonly fareKeySelected = linkedSignal({
    source: () => [this.datasource(), this.isVisible()],
    computation: () => '',
  });

  constructor() {
    afterRenderEffect((onCleanup) => {
      if (this.datasource()) onCleanup(afterPaint(() => this.enter()));
    });
  }

  /** The train that was tapped is out of sight now: keyboards and readers go on from here. */
  private enter(): void {
    this.heading()?.nativeElement.focus({ preventScroll: true });
    this.report(ScreenName.BookingAllFaresView);
  }

  protected onFareChange(fare: UpsellFareView): void {
    this.fareKeySelected.set(fare.fareSellKey);
    this.upsellFare.emit({ payload: fare, emitter: this });
  }

  protected nameOf({ product }: ProductUpsell): string {
    return product.productInfoVyx?.displayName ?? product.productData.name;
  }

  protected policyKey({ ChangeFeeAndRefundFee: both, ChangeFee: change }: FarePolicyView): string {
    if (both.isEnabled) return 'FARE_POLICIES.EDITABLE_AND_REFUNDABLE';
    return change?.isEnabled ? 'FARE_POLICIES.MODIFIABLE' : 'FARE_POLICIES.REFUNDABLE';
  }

  protected topIconsOf({ product }: ProductUpsell): readonly string[] {
    return product.productData.iconTopCls.slice(-TOP_ICONS);
  }

  /** Classes may share a fare: it is compared once. */
  protected showAllFareCompare(): void {
    const byName = new Map<string, UpsellFareView>();
    for (const fare of this.products().flatMap(({ fares }) => fares)) {
      const name = fare.fareInfoVyx.classOfService?.displayName ?? '';
      if (!byName.has(name)) byName.set(name, fare);
    }
    this.report(ScreenName.BookingFareCompare);
    void this.windows.open('FareCompareContent', { fares: [...byName.values()] });
  }

  protected showProductCompare(keyToShow: ProductClass): void {
    const products = this.products().map(({ product }) => product);
    this.report(ScreenName.BookingProductCompare);
    void this.windows.open('ProductCompareContent', { products, keyToShow });
  }

  private report(screenName: ScreenName): void {
    void this.analyticsSvc.setCurrentScreen({ screenName });
  }
}
