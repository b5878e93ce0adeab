/*
 * Draws up to three parts under each other: a description, a note in small type and a button. Each
 * part is left out when its value is empty, so with none of them the element has no content, which
 * EditorialWelcome uses to hide it. A tap is only passed on, and the parent decides what follows.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import type { CallToAction } from '~/models/api/content-server-messages';

/** A text of the operator, and under it the button that belongs to it, if there is one. */
@Component({
  selector: 'editorial-text',
  imports: [EditorialMarkup, IonButton],
  template: `
    @if (of().description; as text) {
      <editorial-markup [html]="text" />
    }
    @if (note(); as text) {
      <editorial-markup class="tv-muted tv-small" [html]="text" />
    }
    @if (of().deeplink_type && !actionHidden()) {
      <ion-button fill="outline" (click)="follow.emit()">{{ of().deeplink_name }}</ion-button>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    * + .tv-small {
      margin-block-start: var(--tv-2);
    }
    ion-button {
      display: table;
      max-inline-size: 100%;
      margin: var(--tv-3) 0 0 auto;
      white-space: normal;
    }
  `,
})
export class EditorialText {
  /**
   * Typed by the fields that are read, so that a whole page fits as well as a single item.
   */
  readonly of = input.required<CallToAction & { readonly description?: string }>();
  /** In small type under the text. */
  readonly note = input<string>();
  readonly actionHidden = input(false, { transform: booleanAttribute });
  readonly follow = output();
}
