import { Component, computed } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams, OffersSettings } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

export interface OffersPageParams extends OffersParams {
  /** "loyalty" in any letter case for the offers of the loyalty programme. */
  readonly ctx?: string;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    OffersPage: OffersPageParams;
  }
}

const OFFERS: OffersSettings = {
  pageTitleKey: 'PAGE_TITLE.OFFERS',
  screenName: ScreenName.EditorialsOffers,
  content: EditorialPageName.OFFERS,
  opensByKey: true,
};
const LOYALTY_OFFERS: OffersSettings = {
  pageTitleKey: 'PAGE_TITLE.OFFERS_PLUS',
  screenName: ScreenName.EditorialsOffersPlus,
  content: EditorialPageName.OFFERS_LOYALTY,
  opensByKey: true,
};

@Component({
  selector: 'page-offers',
  imports: OFFERS_PARTS,
  templateUrl: './offers.html',
})
export class OffersPage extends OffersScreen<OffersPageParams> {
  private readonly context = computed(() => this.params()?.ctx || this.deepLink().viewCtx);
  protected override readonly settings = computed(() =>
    this.context()?.toLowerCase() === 'loyalty' ? LOYALTY_OFFERS : OFFERS,
  );
}
