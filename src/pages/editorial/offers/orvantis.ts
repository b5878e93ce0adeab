/*
 * Declares the Orvantis page: OffersScreen reads the content named here, and the template shared
 * by the pages of offers draws it.
 */
import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    OrvantisPage: OffersParams;
  }
}

/** The operator's offer for businesses. */
@Component({ selector: 'page-orvantis', imports: OFFERS_PARTS, templateUrl: './offers.html' })
export class OrvantisPage extends OffersScreen {
  override readonly screenName = ScreenName.EditorialOrvantis;
  readonly pageTitleKey = 'PAGE_TITLE.ORVANTIS';
  /**
   * Since opensByKey stays true, a key in the link opens the first matching card.
   */
  protected readonly contentName = EditorialPageName.OFFERS_ORVANTIS;
}
