import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TvIcon } from './tv-icon';

/** What a screen shows in place of its content when there is none ("empty") or when it failed to load ("error"). */
@Component({
  selector: 'tv-message',
  imports: [IonButton, TvIcon],
  template: `
    <tv-icon [name]="icon()" />
    <h2 class="tv-title">{{ heading() }}</h2>
    <p>{{ text() }}<ng-content /></p>
    @if (actionLabel()) {
      <ion-button fill="outline" (click)="action.emit()">{{ actionLabel() }}</ion-button>
    }
  `,
  host: { '[class]': 'kind()', '[attr.role]': 'kind() === "error" ? "alert" : null' },
})
export class TvMessage {
  readonly kind = input<'empty' | 'error'>('empty');
  readonly icon = input('error-info');
  readonly heading = input.required<string>();
  readonly text = input('');
  readonly actionLabel = input('');
  readonly action = output();
}
