import { inject } from '@angular/core';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';

/** Leads away from a booking that can't go on, also where the page before it is not on the stack. */
export class WayBack {
  private readonly storeHelper = inject(StoreHelper);
  private readonly navigationHelper = inject(NavigationHelper);

  async toSearch(): Promise<void> {
    if (!(await this.navigationHelper.backToBookingEngine())) await this.navigationHelper.resetToSearchPage();
  }

  async toTicket(): Promise<void> {
    if (!(await this.navigationHelper.backToPage(NavPages.TICKET))) this.storeHelper.resetBookingState(NavPages.HOME);
  }
}
