/*
 * Tells ProgrammePage what to fetch and which texts and screen names to use for one programme,
 * then hands itself to ProgrammeView, which draws what the base class has read.
 */
import { Component } from '@angular/core';
import { LoyaltyPromoAmexComponent } from '~/components/loyalty/loyalty-promo-amex/loyalty-promo-amex';
import { ScreenName } from '~/models/analytics/screen-name';
import { EditorialPageName } from '~/models/editorial/editorial-page-name';
import { ProgrammePage } from '../programme/programme-page';
import { ProgrammeView } from '../programme/programme-view';

/** The loyalty programme for travellers, and the partner's credit card that goes with it. */
@Component({
  selector: 'page-fidelity-program',
  imports: [LoyaltyPromoAmexComponent, ProgrammeView],
  template: `<programme-view [page]="this"><loyalty-promo-amex /></programme-view>`,
})
export class FidelityProgramPage extends ProgrammePage {
  override readonly screenName = ScreenName.EditorialsLoyaltyProgram;
  readonly pageTitleKey = 'PAGE_TITLE.FIDELITY_PROGRAM';
  readonly welcomeKey = 'EDITORIALS.FIDELITY_PROGRAM.WELCOME_SECTION';
  protected readonly itemScreenName = ScreenName.EditorialsLoyalty;
  /**
   * The order is part of the layout: ProgrammeView uses the first as the welcome section and turns
   * the later one into folds. Only the first is narrowed by forReader.
   */
  protected readonly contentPages = [
    { name: EditorialPageName.FIDELITY_PROGRAM_A, isForReader: true },
    { name: EditorialPageName.FIDELITY_PROGRAM_B, isForReader: false },
  ];
}
