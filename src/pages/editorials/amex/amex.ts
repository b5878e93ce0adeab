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
  constructor() {
    super({
      titleKey: 'PAGE_TITLE.AMEX',
      welcomeKey: 'EDITORIALS.AMEX.WELCOME_SECTION',
      screenName: ScreenName.EditorialsAmex,
      itemScreenName: ScreenName.EditorialsLoyalty,
      sections: [
        { name: EditorialPageName.AMEX_A, isForReader: true },
        { name: EditorialPageName.AMEX_B, isForReader: false },
      ],
      showsParts: true,
    });
  }
}
