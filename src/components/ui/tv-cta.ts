import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';

/**
 * The footer with a screen's one filled button. It shows its own progress, and a busy button answers no tap. What stands
 * inside comes above, what has the attribute `after` below.
 */
@Component({
  selector: 'tv-cta',
  imports: [IonButton, IonFooter, IonSpinner, IonToolbar, SentenceCasePipe, TranslatePipe],
  host: { '[class.with-total]': 'total()' },
  template: `
    <ion-footer>
      <ion-toolbar>
        <ng-content />
        @if (total()) {
          <p class="tv-cta-total">
            <span class="tv-small tv-muted">{{ 'BOOKING.TOTAL' | translate | sentenceCase }}</span>
            <span class="tv-price">{{ total() }}</span>
          </p>
        }
        <ion-button expand="block" [disabled]="disabled()" [attr.aria-busy]="busy()" (click)="press()">
          @if (busy()) {
            <ion-spinner slot="start" name="crescent" aria-hidden="true" />
          }
          <span>{{ label() }}</span>
        </ion-button>
        <ng-content select="[after]" />
      </ion-toolbar>
    </ion-footer>
  `,
})
export class TvCta {
  readonly label = input.required<string>();
  /** Beside the button, with its name. */
  readonly total = input('');
  readonly busy = input(false);
  readonly disabled = input(false);
  readonly action = output();

  protected press(): void {
    if (!this.busy() && !this.disabled()) this.action.emit();
  }
}
