/*
 * Gives the names and titles of the connections page; `DestinationsScreen` reads and filters the
 * content.
 */
import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { DESTINATIONS_PARTS, DestinationsScreen } from './destinations-screen';

/**
 * The template is shared with the destinations page, so the imports are the shared list: what the
 * template uses has to be in it.
 */
@Component({ selector: 'page-tirvo-connections', imports: DESTINATIONS_PARTS, templateUrl: './destinations.html' })
export class TirvoConnectionsPage extends DestinationsScreen {
  override readonly screenName = ScreenName.EditorialsConnections;
  readonly pageTitleKey = 'PAGE_TITLE.CONNECTIONS';
  protected readonly topName = EditorialPageName.CONNECTIONS_TOP;
  protected readonly bottomName = EditorialPageName.CONNECTIONS_BOTTOM;
}
