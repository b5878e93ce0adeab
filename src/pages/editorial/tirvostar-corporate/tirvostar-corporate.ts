import { Component } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { ProgrammePage } from '../programme/programme-page';
import { ProgrammeView } from '../programme/programme-view';

/** The loyalty programme for companies. */
@Component({
  selector: 'page-tirvostar-corporate',
  imports: [ProgrammeView],
  template: `<programme-view [page]="this" />`,
})
export class TirvostarCorporatePage extends ProgrammePage {
  override readonly screenName = ScreenName.EditorialsTirvostarCorporate;
  readonly pageTitleKey = 'PAGE_TITLE.TIRVOSTAR_CORPORATE';
  readonly welcomeKey = 'EDITORIALS.TIRVOSTAR_CORPORATE.WELCOME_SECTION';
  protected readonly itemScreenName = ScreenName.EditorialsTirvostarCorporateContent;
  protected readonly contentPages = [
    { name: EditorialPageName.TIRVOSTAR_CORPORATE_A, isForReader: true },
    { name: EditorialPageName.TIRVOSTAR_CORPORATE_B, isForReader: true },
    { name: EditorialPageName.TIRVOSTAR_CORPORATE_C, isForReader: true },
  ];
}
