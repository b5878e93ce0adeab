import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { FlowContext } from '~/models/reference/flow-context';
import { JourneyPlace } from '~/models/reference/journey-enums';
import type { Place } from '~/models/reference/place';
import type { StationFinderParams } from '~/models/reference/station-finder-params';
import { withPick } from '~/models/reference/station-finder-params';
import { NavPages } from '~/models/ui/nav-pages';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import type { NavOptions } from '~/services/ui/navigation/page-stack';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { updateFlowRoute } from '~/store/booking/update-flow-route';

const BACK: NavOptions = { animated: true, direction: 'back' };

/** Keeps a picked place in the route, then leads to the choice of the arrival or back to where the route is needed. */
@Injectable({ providedIn: 'root' })
export class RoutePicker {
  private readonly store = inject(Store);
  private readonly nav = inject(PageStack);
  private readonly navigationHelper = inject(NavigationHelper);

  pick(params: StationFinderParams, place: Place): Promise<boolean> {
    const next = withPick(params, place);
    updateFlowRoute(this.store, next.context, next.journey);
    return next.placeToShow === JourneyPlace.Arrival
      ? this.nav.push(NavPages.STATION_FINDER, next)
      : this.backToFlow(next);
  }

  private backToFlow(params: StationFinderParams): Promise<boolean> {
    switch (params.context) {
      case FlowContext.BOOKING:
        return this.navigationHelper.resetToSearchPage({}, BACK);
      case FlowContext.PRODUCT_SHOP:
        return this.navigationHelper.backToPage(NavPages.PRODUCT_SHOP);
      case FlowContext.REALTIME:
        return this.navigationHelper.resetToTirvoInViaggioPage(params, BACK);
    }
  }
}
