import { Component, computed, input, linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { GivesWay } from '~/directives/ui/gives-way';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import type { Route, SearchDates } from '~/models/booking/search/route';
import { JourneySide } from '~/models/reference/journey-enums';
import { PaxTypesSummaryPipe } from '~/pipes/booking/pax-types-summary';
import { PayingPaxCountPipe } from '~/pipes/booking/paying-pax-count';
import { DateFormatPipe } from '~/pipes/ui/date-format';

/** The value, or the last one before it went missing. */
const lastOf = <Value>(value: Signal<Value | null | undefined>): Signal<Value | null | undefined> =>
  linkedSignal<Value | null | undefined, Value | null | undefined>({
    source: value,
    computation: (now, before) => now ?? before?.value,
  });

/** For the header of a page, the search in short: from where to where, when and how many. The day of the side being booked stands out. */
@Component({
  selector: 'search-recap',
  imports: [DateFormatPipe, PaxTypesSummaryPipe, PayingPaxCountPipe, TranslatePipe, TvIcon],
  hostDirectives: [GivesWay],
  templateUrl: './search-recap.html',
  styleUrl: './search-recap.css',
})
export class SearchRecapComponent {
  readonly route = input<Route | null>();
  readonly dates = input<SearchDates | null>();
  readonly paxs = input<JourneyPaxs | null>();
  readonly side = input<JourneySide | null>();

  protected readonly vm = computed(() => {
    const dates = this.lastDates();
    return {
      dep: this.lastRoute()?.dep?.name ?? '',
      arr: this.lastRoute()?.arr?.name ?? '',
      outDt: dates?.outbound ?? null,
      inDt: dates?.inbound ?? null,
      isRt: !!dates?.inbound,
      isOutbound: this.lastSide() === JourneySide.Outbound,
    };
  });
  protected readonly sideBolded = computed(() => this.lastSide() != null);

  private readonly lastRoute = lastOf(this.route);
  private readonly lastDates = lastOf(this.dates);
  private readonly lastSide = lastOf(this.side);
  protected readonly lastPaxs = lastOf(this.paxs);
}
