import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { InvoiceProfile } from '~/models/shop/invoice-profile';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ConfirmAutomaticInvoice: { readonly profile: InvoiceProfile };
  }
  interface WindowResults {
    ConfirmAutomaticInvoice: boolean;
  }
}

/** The text around a name is markup, the name is not. */
const asText = (name = ''): string => name.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Before every purchase brings an invoice. Closes with true when the traveller wants that. */
@Component({
  selector: 'confirm-automatic-invoice',
  imports: [IonButton, SafeHtmlPipe, SentenceCasePipe, TranslatePipe],
  template: `
    <div class="tv-modal-body">
      <h1 class="tv-title" [innerHTML]="texts + 'TITLE' | translate | safeHtml"></h1>
      <p [innerHTML]="texts + 'BODY' | translate: names() | safeHtml"></p>
      <ion-button expand="block" (click)="dismiss(true)">
        {{ 'ACTIONS.CONFIRM' | translate | sentenceCase }}
      </ion-button>
      <ion-button expand="block" fill="clear" (click)="dismiss()">
        {{ 'ACTIONS.CANCEL' | translate | sentenceCase }}
      </ion-button>
    </div>
  `,
})
export class ConfirmAutomaticInvoice {
  readonly params = input.required<{ readonly profile: InvoiceProfile }>();

  private readonly window = inject<OpenWindow<boolean>>(OpenWindow);
  protected readonly texts = 'PROFILE.INVOICE_PROFILES_PAGE.CONFIRM_MODAL.';

  protected names(): object {
    const { name, surnameLegalName } = this.params().profile;
    return { name: asText(name), surname: asText(surnameLegalName) };
  }

  protected dismiss(isConfirmed = false): void {
    void this.window.close(isConfirmed);
  }
}
