import { Component, inject } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { EntryView } from '~/components/ui/entry-view/entry-view';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { MailedLinkPage } from '~/pages/profile-change-username-ext/mailed-link-page';
import { AlertUI } from '~/services/ui/overlays/alert-ui';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ProfileCorporateAssociationExtPage: DeepLinkPageParams;
  }
}

interface Association {
  readonly CustomerId?: string;
  readonly CorporateEmail?: string;
}

/** Completes what the mail to a company address is about: from then on it belongs to the customer's account. */
@Component({
  selector: 'page-profile-corporate-association-ext',
  imports: [EntryView],
  template: `
    <entry-view
      loadingKey="PROFILE.ASSOCIATE_CORPORATE_EMAIL.ConfirmForm.retrieveFromDLink"
      [status]="viewStatus()"
      [warningKeys]="[warningLabelKey]"
      (home)="redirectToHome()"
    />
  `,
})
export class ProfileCorporateAssociationExtPage extends MailedLinkPage<Association> {
  private readonly alertUI = inject(AlertUI);

  protected readonly warningLabelKey = 'PROFILE.ALERTS.CORPORATE_EMAIL_CONFIRM_NOT_ACQUIRED.message';

  protected override readToken(token: string): Observable<Association> {
    return this.customerSvc.requestManageCorporateToCustomerAssociation({ token }, { invalidSessionRetries: 1 });
  }

  protected override goOn({ CustomerId, CorporateEmail }: Association, token: string): void {
    if (!CustomerId || !CorporateEmail) {
      this.setWarningState();
      return;
    }
    const { visit } = this;
    this.alertUI.showConfirm('CORPORATE_EMAIL_CONFIRM_ASSOCIATION', 'PROFILE', {
      onConfirm: () => this.onConfirmOperation(token, visit),
      onCancel: () => this.redirectToPage(visit),
    });
  }

  private onConfirmOperation(token: string, visit: Subscription): void {
    if (visit.closed) return;
    visit.add(
      this.customerSvc.manageCorporateToCustomerAssociation({ token }, { invalidSessionRetries: 1 }).subscribe({
        next: ({ AcquiredRequest }) => {
          if (AcquiredRequest !== true) this.setWarningState();
          else {
            this.alertUI.showAlert('CORPORATE_EMAIL_CONFIRM_ACQUIRED', 'PROFILE', {
              afterClose: () => this.redirectToPage(visit),
            });
          }
        },
        error: () => this.setWarningState(),
      }),
    );
  }

  /** Another link may have opened another page over this one, which then stays. */
  private redirectToPage(visit: Subscription): void {
    if (visit.closed) return;
    if (this.customerSvc.getCustomerInSession()) void this.navigationHelper.resetToProfilePage();
    else this.redirectToHome();
  }
}
