/*
 * Declares the Tirvo GO page with its title, screen and content name; reading, narrowing to the
 * reader and opening a card by key are inherited from OffersScreen.
 */
import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams } from './offers-screen';
import { OFFERS_PARTS, OffersScreen } from './offers-screen';

/**
 * Merged into the interface for the compiler alone; it adds nothing at run time.
 */
declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    TirvoGoPage: OffersParams;
  }
}

@Component({ selector: 'page-tirvo-go', imports: OFFERS_PARTS, templateUrl: './offers.html' })
export class TirvoGoPage extends OffersScreen {
  override readonly screenName = ScreenName.EditorialsTirvoGo;
  readonly pageTitleKey = 'PAGE_TITLE.TIRVO_GO';
  protected readonly contentName = EditorialPageName.TIRVO_GO;
}
