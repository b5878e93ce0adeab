import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import type { RangeSliderConfig } from '~/components/ui/range-slider/range-slider';
import { RangeSlider } from '~/components/ui/range-slider/range-slider';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { GaTrackingHeaderClickDirective } from '~/directives/analytics/ga-tracking-header-click';
import { isChosen, toHoursRange, toMinutes, withChoice } from '~/models/booking/search/filter-choices';
import { ProductCatalogue, ProductClass } from '~/models/booking/fares/product-catalogue';
import { HoursRange, OrderBy, SearchFilter } from '~/models/booking/search/search-filter';
import { TimeFormatter } from '~/models/common/time-formatter';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface SearchFilterParams {
  readonly filters?: SearchFilter;
  /** Travel classes are no choice where the means of payment has one of its own. */
  readonly settingsUI?: { readonly showProducts: boolean };
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    SearchFilterContent: SearchFilterParams;
  }
  interface WindowResults {
    SearchFilterContent: SearchFilter;
  }
}

/** Orders and narrows the list of trains. Every way out but the phone's back button closes it with the new filter. */
@Component({
  selector: 'search-filter-content',
  imports: [
    GaTrackingHeaderClickDirective,
    IonButton,
    IonContent,
    IonFooter,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    IonToggle,
    IonToolbar,
    RangeSlider,
    SentenceCasePipe,
    TranslatePipe,
    TvIcon,
    TvWindowHeader,
  ],
  templateUrl: './search-filter-content.html',
  styleUrls: ['../../ui/segments.css', './search-filter-content.css'],
})
export class SearchFilterContent {
  readonly params = input<SearchFilterParams>({});

  private readonly window = inject<OpenWindow<SearchFilter>>(OpenWindow);

  /** Brenvik stands for both of its classes. */
  protected readonly productRows = ProductCatalogue.filter(({ key }) => key !== ProductClass.Brenvik2);
  protected readonly orders = [
    { value: OrderBy.Price, text: 'BOOKING.SEARCH_FILTER.PRICE' },
    { value: OrderBy.Time, text: 'BOOKING.SEARCH_FILTER.SCHEDULE' },
    { value: OrderBy.Duration, text: 'BOOKING.SEARCH_FILTER.DURATION' },
  ];
  protected readonly partsOfDay = [
    { value: HoursRange.Morning, text: 'BOOKING.SEARCH_FILTER.MORNING' },
    { value: HoursRange.Afternoon, text: 'BOOKING.SEARCH_FILTER.AFTERNOON' },
    { value: HoursRange.Evening, text: 'BOOKING.SEARCH_FILTER.EVENING' },
  ];
  protected readonly rangeConfig: RangeSliderConfig = {
    min: 0,
    max: 1439,
    step: 30,
    gap: 180,
    toText: TimeFormatter.to,
  };

  protected readonly filters = linkedSignal(() => new SearchFilter(this.params().filters));
  protected readonly showProducts = computed(() => this.params().settingsUI?.showProducts ?? true);

  /** Where the handles of the slider stand: the filter hears of it when they are let go. */
  protected readonly rangeValues = linkedSignal<readonly number[]>(() => toMinutes(this.filters().hoursRange));
  protected readonly rangeOfDay = computed(() => toHoursRange(this.rangeValues()));
  protected readonly times = computed(() => this.rangeValues().map((minutes) => TimeFormatter.to(minutes)));

  protected isProductOn(key: ProductClass): boolean {
    return isChosen(this.filters().productClasses, key);
  }

  protected setProduct(key: ProductClass, isOn: boolean): void {
    this.update({ productClasses: withChoice(this.filters().productClasses, key, isOn) });
  }

  protected update(fields: Partial<SearchFilter>): void {
    this.filters.update((filter) => new SearchFilter({ ...filter, ...fields }));
  }

  protected resetFilter(): void {
    this.filters.set(new SearchFilter());
  }

  protected dismiss(): void {
    void this.window.close(this.filters());
  }
}
