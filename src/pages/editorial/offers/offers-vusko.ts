/*
 * Declares the Vusko page of offers: the shared template and the reading in OffersScreen do the
 * work, with the content name, title and screen given here.
 */
import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    OffersVuskoPage: OffersParams;
  }
}

@Component({ selector: 'page-offers-vusko', imports: OFFERS_PARTS, templateUrl: './offers.html' })
export class OffersVuskoPage extends OffersScreen {
  override readonly screenName = ScreenName.EditorialsOffersVusko;
  readonly pageTitleKey = 'PAGE_TITLE.OFFERS_VUSKO';
  protected readonly contentName = EditorialPageName.OFFERS_VUSKO;
  /**
   * Makes readContent stop once the content is set, so a key in the link opens no card here.
   */
  protected override readonly opensByKey = false;
}
