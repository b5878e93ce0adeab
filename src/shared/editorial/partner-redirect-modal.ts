/*
 * Shows a single partner offer and reports the traveller's choice through the window's result:
 * `emitAction` closes with the offer, `dismiss` with nothing.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { PartnerOffer } from '~/components/editorial/partner-redirect/partner-offer';
import { TvIcon } from '~/components/ui/tv-icon';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface PartnerRedirectParams {
  readonly isCustomerLogged: boolean;
  readonly editorialContent: EditorialContent;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    PartnerRedirectModalComponent: PartnerRedirectParams;
  }
  // Types the answer that the opener receives, and must agree with what `emitAction` passes to
  // `close`.
  interface WindowResults {
    PartnerRedirectModalComponent: EditorialContent;
  }
}

/** One offer of a partner. Closes with it when the traveller takes it up. */
@Component({
  selector: 'partner-redirect-modal',
  imports: [AdCollapsibleDirective, IonButton, PartnerOffer, SafeHtmlPipe, TranslatePipe, TvIcon, TvWindowHeader],
  templateUrl: './partner-redirect-modal.html',
  styleUrl: './partner-redirect-modal.css',
})
export class PartnerRedirectModalComponent {
  /**
   * Has no default: reading it before it is set throws.
   */
  readonly params = input.required<PartnerRedirectParams>();

  /**
   * The class used as token carries no result type, so it is stated here by hand; the compiler
   * does not check it against `WindowResults`.
   */
  private readonly window = inject<OpenWindow<EditorialContent>>(OpenWindow);

  emitAction(): void {
    void this.window.close(this.params().editorialContent);
  }

  /**
   * The opener must be ready for a missing answer.
   */
  dismiss(): void {
    void this.window.close();
  }
}
