import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams, OffersSettings } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    TirvoGoPage: OffersParams;
  }
}

const TIRVO_GO: OffersSettings = {
  pageTitleKey: 'PAGE_TITLE.TIRVO_GO',
  screenName: ScreenName.EditorialsTirvoGo,
  content: EditorialPageName.TIRVO_GO,
  opensByKey: true,
};

@Component({
  selector: 'page-tirvo-go',
  imports: OFFERS_PARTS,
  templateUrl: './offers.html',
})
export class TirvoGoPage extends OffersScreen {
  protected override readonly settings = () => TIRVO_GO;
}
