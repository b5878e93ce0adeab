import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams, OffersSettings } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    OrvantisPage: OffersParams;
  }
}

const ORVANTIS: OffersSettings = {
  pageTitleKey: 'PAGE_TITLE.ORVANTIS',
  screenName: ScreenName.EditorialOrvantis,
  content: EditorialPageName.OFFERS_ORVANTIS,
  opensByKey: true,
};

/** The operator's offer for businesses. */
@Component({
  selector: 'page-orvantis',
  imports: OFFERS_PARTS,
  templateUrl: './offers.html',
})
export class OrvantisPage extends OffersScreen {
  protected override readonly settings = () => ORVANTIS;
}
