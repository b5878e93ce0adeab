/*
 * Shows one of two sets of offers on the same page. The page's own parameter, or else the context
 * in the link, decides between them, and title, content name and analytics screen follow from that
 * one computed answer.
 */
import { Component, computed } from '@angular/core';
import type { ScreenData } from '~/models/analytics/screen-data';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { OffersParams } from './offers-screen';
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

/** The offers for everybody, or those of the loyalty programme. */
@Component({ selector: 'page-offers', imports: OFFERS_PARTS, templateUrl: './offers.html' })
export class OffersPage extends OffersScreen<OffersPageParams> {
  /**
   * An empty ctx also falls through to the link. With ctx all and loyalty in the link the result
   * is false.
   */
  private readonly isLoyalty = computed(
    () => (this.params()?.ctx || this.deepLink().viewCtx)?.toLowerCase() === 'loyalty',
  );

  get pageTitleKey(): string {
    return this.isLoyalty() ? 'PAGE_TITLE.OFFERS_PLUS' : 'PAGE_TITLE.OFFERS';
  }

  /**
   * A getter, since the parameters arrive after the instance is built and a field would be fixed
   * too early.
   */
  protected get contentName(): EditorialPageName {
    return this.isLoyalty() ? EditorialPageName.OFFERS_LOYALTY : EditorialPageName.OFFERS;
  }

  override getTraceableData(): ScreenData {
    return { screenName: this.isLoyalty() ? ScreenName.EditorialsOffersPlus : ScreenName.EditorialsOffers };
  }
}
