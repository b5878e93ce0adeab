/*
 * Shows the window that follows on a customer's sign-up and turns the button tapped there into the
 * name of a page. The opener hands in the customer's details as `params`, and `dismiss` closes the
 * window with the result. Going to the chosen page is left to whoever gets that result.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { WalletPassBadgeComponent } from '~/components/ticket/wallet-pass-badge/wallet-pass-badge';
import { TvCta } from '~/components/ui/tv-cta';
import { TvIcon } from '~/components/ui/tv-icon';
import type { CustomerFormValues } from '~/models/customer/customer-upsert-request';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface UpsertCustomerAcquiredParams {
  readonly model: Pick<CustomerFormValues, 'name' | 'surname' | 'email'>;
  readonly customerId?: string;
}

/**
 * Merged into the interfaces of the page table for the type checker alone; the parameters and the
 * result of this window are typed by its name there.
 */
declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    UpsertCustomerAcquiredContent: UpsertCustomerAcquiredParams;
  }
  interface WindowResults {
    UpsertCustomerAcquiredContent: PageName;
  }
}

/** Welcomes a new customer. Closes with the page to show next, or with nothing. */
@Component({
  selector: 'upsert-customer-acquired',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonToolbar,
    SentenceCasePipe,
    TranslatePipe,
    TvCta,
    TvIcon,
    WalletPassBadgeComponent,
  ],
  templateUrl: './upsert-customer-acquired.html',
  styleUrl: './upsert-customer-acquired.css',
})
export class UpsertCustomerAcquiredContent {
  readonly params = input.required<UpsertCustomerAcquiredParams>();

  /**
   * The token carries no result type, so it is given by hand and has to agree with `WindowResults`
   * above.
   */
  private readonly window = inject<OpenWindow<PageName>>(OpenWindow);

  protected dismiss(choice: 'login' | 'home'): void {
    // Nothing waits for the closing.
    void this.window.close(choice === 'home' ? NavPages.HOME : NavPages.LOGIN);
  }
}
