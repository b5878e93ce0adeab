import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** The footer with a screen's one filled button. It shows its own progress, and a busy button answers no tap. */
@Component({
  selector: 'tv-cta',
  imports: [IonButton, IonFooter, IonSpinner, IonToolbar],
  template: `
    <ion-footer>
      <ion-toolbar>
        <ng-content />
        <ion-button expand="block" [disabled]="disabled()" [attr.aria-busy]="busy()" (click)="press()">
          @if (busy()) {
            <ion-spinner slot="start" name="crescent" aria-hidden="true" />
          }
          <span>
            {{ label() }}
            @if (price()) {
              · <span class="tv-num">{{ price() }}</span>
            }
          </span>
        </ion-button>
      </ion-toolbar>
    </ion-footer>
  `,
})
export class TvCta {
  readonly label = input.required<string>();
  readonly price = input('');
  readonly busy = input(false);
  readonly disabled = input(false);
  readonly action = output();

  protected press(): void {
    if (!this.busy() && !this.disabled()) this.action.emit();
  }
}
