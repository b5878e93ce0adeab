import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

type Change = TicketOperation.ChangeTime | TicketOperation.EditJourney;

declare module '~/services/ui/navigation/page-table' {
  interface WindowResults {
    EditOrChangeTimeModal: Change;
  }
}

/** Another train at no extra cost, or another journey: asks which change the traveller means. */
@Component({
  selector: 'edit-or-change-time-modal',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  template: `
    <div class="tv-modal-body">
      <header class="tv-modal-head">
        <h1 class="tv-title">{{ 'BOOKING.CHANGETIME.MODAL.Title' | translate }}</h1>
        <button
          type="button"
          class="tv-icon-button"
          [attr.aria-label]="'ACTIONS.CLOSE' | translate"
          (click)="dismiss()"
        >
          <tv-icon name="close" />
        </button>
      </header>
      @for (choice of choices; track choice.type) {
        <section>
          <p [innerHTML]="'BOOKING.CHANGETIME.MODAL.' + choice.key + 'Desc' | translate | safeHtml"></p>
          <ion-button expand="block" [fill]="choice.fill" (click)="dismiss(choice.type)">
            <tv-icon slot="start" [name]="choice.icon" />
            {{ 'BOOKING.CHANGETIME.MODAL.' + choice.key + 'Act' | translate | sentenceCase }}
          </ion-button>
        </section>
      }
    </div>
  `,
  styles: `
    section + section {
      margin-block-start: var(--tv-6);
    }
    p {
      margin: 0 0 var(--tv-3);
      font: var(--tv-text-body);
    }
    ion-button {
      margin: 0;
    }
  `,
})
export class EditOrChangeTimeModal {
  protected readonly choices = [
    { type: TicketOperation.ChangeTime, key: 'ChangeTime', icon: 'clock', fill: 'solid' },
    { type: TicketOperation.EditJourney, key: 'EditJourney', icon: 'calendar', fill: 'outline' },
  ] as const;

  private readonly window = inject<OpenWindow<Change>>(OpenWindow);

  protected dismiss(change?: Change): void {
    void this.window.close(change);
  }
}
