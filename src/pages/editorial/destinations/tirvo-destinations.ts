/*
 * Gives the names and titles of the destinations page, all that sets it apart from the connections
 * page.
 */
import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { DESTINATIONS_PARTS, DestinationsScreen } from './destinations-screen';

/**
 * A change to the shared template or its list of parts shows on both pages.
 */
@Component({ selector: 'page-tirvo-destinations', imports: DESTINATIONS_PARTS, templateUrl: './destinations.html' })
export class TirvoDestinationsPage extends DestinationsScreen {
  override readonly screenName = ScreenName.EditorialsDestinations;
  readonly pageTitleKey = 'PAGE_TITLE.DESTINATIONS';
  protected readonly topName = EditorialPageName.DESTINATIONS_TOP;
  protected readonly bottomName = EditorialPageName.DESTINATIONS_BOTTOM;
}
