import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RoutePnlComponent } from '~/components/booking/route-panel/route-panel';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { StoreHelper } from '~/services/booking/store-helper';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { whileShown } from '~/services/ui/navigation/while-shown';
import { storeIdentity, storeRoute } from '~/store/booking/booking-selectors';
import { RecentSearches } from './recent-searches';

/**
 * The search panel on Home: just the route, which leads on to the stations. What stands inside comes below it. It is a
 * class of its own so that Home need not load the whole form: `<search-pnl lightMode />`.
 */
@Component({
  selector: 'search-pnl[lightMode]',
  imports: [RecentSearches, RoutePnlComponent, SentenceCasePipe, TranslatePipe],
  template: `
    <div class="heading">
      <h2 class="tv-title">{{ 'SECTION_TITLE.BOOKING_SEARCH' | translate | sentenceCase }}</h2>
      <recent-searches [lightMode]="true" />
    </div>
    <div class="tv-card form">
      <route-pnl
        [lightMode]="true"
        [itemFrom]="route().dep"
        [itemTo]="route().arr"
        [switchLocked]="isRouteDirectionLocked()"
        (select)="findStation($event)"
      />
      <ng-content />
    </div>
  `,
  styleUrl: './search-panel.css',
})
export class SearchPnlLight {
  private readonly storeHelper = inject(StoreHelper);
  private readonly nav = inject(PageStack);

  protected readonly route = whileShown(storeRoute);
  private readonly identity = whileShown(storeIdentity);
  protected readonly isRouteDirectionLocked = computed(
    () => this.identity().isSessionBuyWithCarnet() && !!this.identity().carnet?.isMonoDirectional,
  );

  findStation(params: StationFinderParams): void {
    if (params.journey.dep && params.journey.arr) {
      this.storeHelper.resetBookingState();
      void this.nav.push(NavPages.BOOKING_SEARCH);
    } else {
      void this.nav.push(NavPages.STATION_FINDER, params);
    }
  }
}
