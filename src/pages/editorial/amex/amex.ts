/*
 * Holds only the settings of one programme page; the behaviour comes from `ProgrammePage` and the
 * layout from `ProgrammeView`. The template hands the component itself to the view, which is how
 * the two meet.
 */
import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { ProgrammePage } from '../programme/programme-page';
import { ProgrammeView } from '../programme/programme-view';

/** The partner's credit card, which brings points. */
@Component({
  selector: 'page-amex',
  imports: [ProgrammeView],
  template: `<programme-view [page]="this" />`,
})
export class AmexPage extends ProgrammePage {
  override readonly screenName = ScreenName.EditorialsAmex;
  readonly pageTitleKey = 'PAGE_TITLE.AMEX';
  readonly welcomeKey = 'EDITORIALS.AMEX.WELCOME_SECTION';
  /**
   * Items go by the screen name of the loyalty editorials, not by the one of this page.
   */
  protected readonly itemScreenName = ScreenName.EditorialsLoyalty;
  protected readonly contentPages = [
    { name: EditorialPageName.AMEX_A, isForReader: true },
    { name: EditorialPageName.AMEX_B, isForReader: false },
  ];
  protected override readonly showsParts = true;
}
