import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { OfferActions } from '~/components/editorial/sections/offer-actions';
import { PartnerOffer } from '~/components/editorial/partner-redirect/partner-offer';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface PartnerRedirectParams {
  readonly isCustomerLogged: boolean;
  readonly editorialContent: EditorialContent;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    PartnerRedirectModalComponent: PartnerRedirectParams;
  }
  interface WindowResults {
    PartnerRedirectModalComponent: EditorialContent;
  }
}

/** One offer of a partner. Closes with it when the traveller takes it up. */
@Component({
  selector: 'partner-redirect-modal',
  imports: [EditorialMarkup, IonButton, OfferActions, PartnerOffer, TvSheetHeader],
  template: `
    @let offer = params().editorialContent;
    <div class="tv-modal-body">
      <tv-sheet-header [heading]="offer.title ?? ''" (closed)="dismiss()" />
      @if (params().isCustomerLogged) {
        <partner-offer [of]="offer" />
      } @else {
        <editorial-markup [html]="offer.description" />
      }
      @if (offer.deeplink_type || !params().isCustomerLogged) {
        <offer-actions [of]="offer" (follow)="emitAction()" />
      } @else if (offer.deeplink_name; as label) {
        <ion-button expand="block" fill="outline" (click)="emitAction()">{{ label }}</ion-button>
      }
    </div>
  `,
  styles: `
    partner-offer {
      display: block;
      margin-inline: calc(-1 * var(--tv-4));
    }
  `,
})
export class PartnerRedirectModalComponent {
  readonly params = input.required<PartnerRedirectParams>();

  private readonly window = inject<OpenWindow<EditorialContent>>(OpenWindow);

  emitAction(): void {
    void this.window.close(this.params().editorialContent);
  }

  dismiss(): void {
    void this.window.close();
  }
}
