/*
 * Lays out one offer from top to bottom: picture, title, first text, rule, description. Each text
 * is left out when empty, and the rule needs both texts around it, so an offer with just a
 * description has no line above it.
 */
import { Component, input } from '@angular/core';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

/** What a partner of the loyalty programme offers, in picture and words. */
@Component({
  selector: 'partner-offer',
  imports: [EditorialMarkup, EditorialPicture, SafeHtmlPipe],
  template: `
    @let offer = of();
    <editorial-picture [of]="offer" />
    @if (offer.additionalText_a; as text) {
      <h3 class="tv-title tv-outside" [innerHTML]="text | safeHtml"></h3>
    }
    @if (offer.additionalText_b; as text) {
      <editorial-markup [html]="text" />
    }
    @if (offer.additionalText_b && offer.description) {
      <hr />
    }
    @if (offer.description; as text) {
      <editorial-markup [html]="text" />
    }
  `,
  styles: `
    h3,
    editorial-markup {
      margin: var(--tv-3) var(--tv-4);
    }
    hr {
      margin: 0 var(--tv-4);
      border: 0;
      border-block-start: 1px solid var(--ion-border-color);
    }
  `,
})
export class PartnerOffer {
  /**
   * The same object also goes to editorial-picture, so it has to carry the pictures as well as the
   * texts.
   */
  readonly of = input.required<EditorialContent>();
}
