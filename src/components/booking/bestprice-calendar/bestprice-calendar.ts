import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { switchMap, timer } from 'rxjs';
import { TvIcon } from '~/components/ui/tv-icon';
import type { BestPriceDayCell, BestPriceSearchRefs } from '~/models/booking/search/best-price-days';
import {
  daysAround,
  isSelectable,
  keyOf,
  NO_PRICE,
  searchedDay,
  withDay,
} from '~/models/booking/search/best-price-days';
import { Currency } from '~/models/common/currency';
import { addDays, startOfDay } from '~/models/common/days';
import type { SearchDates } from '~/models/booking/search/route';
import { DateHelper } from '~/models/common/date-helper';
import type { ComponentEvent } from '~/models/ui/component-event';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { TrainSearch } from '~/services/booking/search/train-search';
import { afterPaint } from '~/services/ui/after-paint';

const DAYS_PER_PAGE = 3;
/** The trains that were asked for come first. */
const PRICES_DELAY_MSEC = 1500;

/** Three days around the one that is searched, each with its lowest price as soon as that is known. */
@Component({
  selector: 'bestprice-calendar',
  imports: [DateFormatPipe, PriceTextPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  templateUrl: './bestprice-calendar.html',
  styleUrls: ['../panel.css', './bestprice-calendar.css'],
  host: { '[class.hide]': '!isVisible()' },
})
export class BestpriceCalendarComponent {
  /** A new record selects the searched day again. */
  readonly searchReferences = input.required<BestPriceSearchRefs | null>();
  readonly isVisible = input(true);
  readonly hasSeaConnSSR = input(false);

  readonly doSearch = output<ComponentEvent<SearchDates, BestpriceCalendarComponent>>();

  private readonly trainSearch = inject(TrainSearch);

  /** Stays where the traveller left it, whatever day is searched. */
  private readonly centre = linkedSignal<BestPriceSearchRefs | null, Date | null>({
    source: this.searchReferences,
    computation: (refs, previous) => previous?.value ?? (refs && searchedDay(refs)),
  });
  private readonly prices = signal<ReadonlyMap<string, number>>(new Map());
  private readonly isFetching = signal(false);
  private pendingPrices: Subscription | undefined;
  private isCutOff = false;
  private callOffSearch: (() => void) | undefined;

  protected readonly selectedKey = linkedSignal(() => {
    const refs = this.searchReferences();
    return refs ? keyOf(searchedDay(refs)) : '';
  });
  protected readonly needsPrice = computed(
    () => this.searchReferences()?.userSearchReq.CurrencyCode !== Currency.Carnet,
  );
  protected readonly currency = computed(() => this.searchReferences()?.userSearchReq.CurrencyCode ?? null);
  protected readonly cells = computed((): readonly BestPriceDayCell[] => {
    const [refs, centre, prices] = [this.searchReferences(), this.centre(), this.prices()];
    if (!refs || !centre) return [];
    return daysAround(centre).map((date) => {
      const key = keyOf(date);
      const selectable = isSelectable(date, refs);
      return { key, date, price: (selectable ? prices.get(key) : undefined) ?? NO_PRICE, selectable };
    });
  });
  protected readonly hasMorePrev = computed(() => {
    const first = this.cells().at(0);
    return !first || first.date > startOfDay(DateHelper.NowInItaly());
  });

  constructor() {
    effect(() => {
      if (this.searchReferences()) untracked(() => this.completePrices());
    });
    inject(DestroyRef).onDestroy(() => this.dispose());
  }

  /** Gives up the prices that are still on their way, and a search that has not begun. */
  dispose(): void {
    this.callOffSearch?.();
    this.isCutOff ||= this.pendingPrices?.closed === false;
    this.pendingPrices?.unsubscribe();
  }

  protected isAwaited({ key, selectable }: BestPriceDayCell): boolean {
    return this.isFetching() && selectable && !this.prices().has(key);
  }

  protected move(pages: number): void {
    this.centre.update((centre) => centre && addDays(centre, pages * DAYS_PER_PAGE));
    this.prices.set(new Map());
    this.fetchPrices();
  }

  protected choose({ key, date }: BestPriceDayCell): void {
    const refs = this.searchReferences();
    if (!refs) return;
    this.selectedKey.set(key);
    this.callOffSearch?.();
    // The day is marked first: to clear away the trains of the last one takes a while.
    this.callOffSearch = afterPaint(() => this.doSearch.emit({ payload: withDay(refs, date), emitter: this }));
  }

  private completePrices(): void {
    if (this.isCutOff || this.cells().every(({ price }) => price === NO_PRICE)) this.fetchPrices(PRICES_DELAY_MSEC);
  }

  private fetchPrices(delay = 0): void {
    this.pendingPrices?.unsubscribe();
    this.isCutOff = false;
    const refs = this.searchReferences();
    if (!refs || !this.needsPrice()) return;
    const days = this.cells()
      .filter(({ selectable }) => selectable)
      .map(({ key, date }) => {
        const { outbound, inbound } = withDay(refs, date);
        return { key, dates: [outbound, inbound] as const };
      });
    this.isFetching.set(true);
    this.pendingPrices = timer(delay)
      .pipe(switchMap(() => this.trainSearch.getBestPrices(refs.userSearchReq, days, refs.side)))
      .subscribe({
        next: ({ key, price }) => this.prices.update((prices) => new Map(prices).set(key, price)),
        complete: () => this.isFetching.set(false),
      });
  }
}
