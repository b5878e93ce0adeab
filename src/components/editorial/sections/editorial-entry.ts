import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import type { EditorialContent } from '~/models/api/content-server-messages';

/** One item of the operator's content, with the button that it may have: the row of a list, or a card of its own. */
@Component({
  selector: 'editorial-entry',
  imports: [EditorialMarkup, IonButton],
  template: `
    <div>
      <h3>{{ of().title }}</h3>
      <editorial-markup [html]="of().description" />
    </div>
    @if (of().deeplink_type) {
      <ion-button
        [fill]="card() ? 'outline' : 'clear'"
        [attr.aria-label]="(of().deeplink_name ? of().deeplink_name + ': ' : '') + of().title"
        (click)="follow.emit()"
      >
        {{ of().deeplink_name }}
      </ion-button>
    }
  `,
  styleUrl: './editorial-entry.css',
  host: { '[class.tv-card]': 'card()' },
})
export class EditorialEntry {
  readonly of = input.required<EditorialContent>();
  readonly card = input(false, { transform: booleanAttribute });
  readonly follow = output();
}
