import { Component, inject } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { catchError, map, of } from 'rxjs';
import { EntryView } from '~/components/ui/entry-view/entry-view';
import type { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { MailedLinkPage } from '~/pages/customer/profile-change-username-ext/mailed-link-page';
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

const FRESH_MSEC = 5 * 60_000;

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
    const readAt = Date.now();
    this.alertUI.showConfirm('CORPORATE_EMAIL_CONFIRM_ASSOCIATION', 'PROFILE', {
      onConfirm: () => this.onConfirmOperation(token, readAt, visit),
      onCancel: () => this.redirectToPage(visit),
    });
  }

  private onConfirmOperation(token: string, readAt: number, visit: Subscription): void {
    if (visit.closed) return;
    visit.add(
      this.customerSvc
        .manageCorporateToCustomerAssociation({ token }, { invalidSessionRetries: 1 })
        .pipe(
          map(({ AcquiredRequest }) => AcquiredRequest === true),
          catchError(() => this.isUsed(token, readAt)),
        )
        .subscribe((isAcquired) => {
          if (!isAcquired) this.setWarningState();
          else {
            this.alertUI.showAlert('CORPORATE_EMAIL_CONFIRM_ACQUIRED', 'PROFILE', {
              afterClose: () => this.redirectToPage(visit),
            });
          }
        }),
    );
  }

  /**
   * The answer may have got lost, or the browser has sent the request twice: a link that was good a moment ago, and is
   * refused now, was used. One that has waited for the traveller may as well be too old.
   */
  private isUsed(token: string, readAt: number): Observable<boolean> {
    const isFresh = Date.now() - readAt < FRESH_MSEC;
    return this.readToken(token).pipe(
      map(() => false),
      catchError(({ code }: ErrorApi) =>
        of(isFresh && code === ErrorCode.CorporateTirvoStarAssociationTokenInvalidOrExpired),
      ),
    );
  }

  /** Another link may have opened another page over this one, which then stays. */
  private redirectToPage(visit: Subscription): void {
    if (visit.closed) return;
    if (this.customerSvc.getCustomerInSession()) void this.navigationHelper.resetToProfilePage();
    else this.redirectToHome();
  }
}
