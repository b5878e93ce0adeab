import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

declare module '~/services/ui/navigation/page-table' {
  interface WindowResults {
    AccountDeleteModal: boolean;
  }
}

/** Says what is lost with an account. Closes with true when the customer deletes it all the same. */
@Component({
  selector: 'account-delete-modal',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvSheetHeader],
  template: `
    <div class="tv-modal-body">
      <tv-sheet-header [heading]="'PROFILE.DELETE_ACCOUNT_MODAL.title' | translate" (closed)="dismiss()" />
      <div class="message" [innerHTML]="'PROFILE.DELETE_ACCOUNT_MODAL.message' | translate | safeHtml"></div>
      <ion-button expand="block" fill="outline" (click)="dismiss(false)">
        {{ 'PROFILE.DELETE_ACCOUNT_MODAL.action_ko' | translate | sentenceCase }}
      </ion-button>
      <ion-button expand="block" color="danger" (click)="dismiss(true)">
        {{ 'PROFILE.DELETE_ACCOUNT_MODAL.action_ok' | translate | sentenceCase }}
      </ion-button>
    </div>
  `,
  styles: `
    .message {
      margin-block-end: var(--tv-6);
      font: var(--tv-text-body);
    }
    ion-button {
      margin: var(--tv-2) 0 0;
    }
  `,
})
export class AccountDeleteModal {
  private readonly window = inject<OpenWindow<boolean>>(OpenWindow);

  protected dismiss(isWanted?: boolean): void {
    void this.window.close(isWanted);
  }
}
