/*
 * Joins a collapsible note and the action button of one offer. The toggle is drawn only for an
 * offer with a note and the button only for one with a link type, so either can stand alone.
 * Opening and closing is left to the collapsible directive, which finds its parts by the
 * attributes in the template.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { TvIcon } from '~/components/ui/tv-icon';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';
import type { EditorialContent } from '~/models/api/content-server-messages';

/** What ends an offer: its small print, which unfolds, and the button that takes it up. */
@Component({
  selector: 'offer-actions',
  imports: [AdCollapsibleDirective, EditorialMarkup, IonButton, TranslatePipe, TvIcon],
  template: `
    @let offer = of();
    <div ad-collapsible>
      <editorial-markup content__wrap [html]="offer.note" />
      <div class="tv-split tv-fold">
        @if (offer.note) {
          <button type="button" ad-collapse-toggle>
            {{ 'EDITORIALS.OFFERS.MORE_INFO' | translate }}<tv-icon ad-collapse-icon name="chevron-down" />
          </button>
        }
        @if (offer.deeplink_type) {
          <ion-button fill="outline" (click)="follow.emit()">{{ offer.deeplink_name }}</ion-button>
        }
      </div>
    </div>
  `,
  styleUrl: './offer-actions.css',
})
export class OfferActions {
  readonly of = input.required<EditorialContent>();
  /**
   * Carries no value: the parent has bound the offer and knows which one is meant.
   */
  readonly follow = output();
}
