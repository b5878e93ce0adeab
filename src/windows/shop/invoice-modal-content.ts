import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import type { InvoiceFormConfig, InvoiceFormResult } from '~/components/shop/invoice/invoice-forms';
import { InvoiceFormsComponent } from '~/components/shop/invoice/invoice-forms';
import { TvWindowHeader } from '~/components/ui/tv-window-header';
import type { InvoiceProfile } from '~/models/shop/invoice-profile';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface InvoiceModalParams {
  /** Empty while nothing is chosen. */
  readonly model: Partial<InvoiceProfile>;
  readonly config?: InvoiceFormConfig;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    InvoiceModalContent: InvoiceModalParams;
  }
  interface WindowResults {
    InvoiceModalContent: InvoiceFormResult;
  }
}

const ALL_CHOICES: InvoiceFormConfig = {
  legalPersonOnly: false,
  disableProfiles: false,
  showProceedWithoutInvoice: false,
};

/** Whom the invoice for a payment is made out to. Whoever opens it tells analytics, once it is closed. */
@Component({
  selector: 'invoice-modal',
  imports: [InvoiceFormsComponent, IonContent, SentenceCasePipe, TranslatePipe, TvWindowHeader],
  template: `
    <tv-window-header [heading]="'PAGE_TITLE.INVOICE' | translate | sentenceCase" (closed)="dismiss()" />
    <ion-content>
      <invoice-forms
        [model]="params().model"
        [config]="params().config ?? allChoices"
        (dismissRequest)="dismiss($event)"
      />
    </ion-content>
  `,
})
export class InvoiceModalContent {
  readonly params = input.required<InvoiceModalParams>();

  private readonly window = inject<OpenWindow<InvoiceFormResult>>(OpenWindow);
  protected readonly allChoices = ALL_CHOICES;

  protected dismiss(result?: InvoiceFormResult): void {
    void this.window.close(result);
  }
}
