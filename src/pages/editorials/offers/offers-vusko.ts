import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams, OffersSettings } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    OffersVuskoPage: OffersParams;
  }
}

const VUSKO: OffersSettings = {
  pageTitleKey: 'PAGE_TITLE.OFFERS_VUSKO',
  screenName: ScreenName.EditorialsOffersVusko,
  content: EditorialPageName.OFFERS_VUSKO,
  opensByKey: false,
};

@Component({
  selector: 'page-offers-vusko',
  imports: OFFERS_PARTS,
  templateUrl: './offers.html',
})
export class OffersVuskoPage extends OffersScreen {
  protected override readonly settings = () => VUSKO;
}
