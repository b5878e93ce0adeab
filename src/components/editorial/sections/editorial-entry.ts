import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import type { EditorialContent } from '~/models/api/content-server-messages';

/** One item of the operator's content, with the button that it may have: the row of a list, or a card of its own. */
@Component({
  selector: 'editorial-entry',
  imports: [EditorialMarkup, IonButton],
  template: `
    <div>
      @if (of().title; as title) {
        <h3>{{ title }}</h3>
      }
      <editorial-markup [html]="of().description" />
    </div>
    @if (of().deeplink_type) {
      <ion-button [fill]="card() ? 'outline' : 'clear'" [attr.aria-label]="actionName()" (click)="follow.emit()">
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

  /** Editors may leave out either. */
  protected readonly actionName = computed(() => [this.of().deeplink_name, this.of().title].filter(Boolean).join(': '));
}
