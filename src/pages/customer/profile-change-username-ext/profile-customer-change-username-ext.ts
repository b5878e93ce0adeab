import { Component, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { EntryView } from '~/components/ui/entry-view/entry-view';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { NavPages } from '~/models/ui/nav-pages';
import { AuthFlow } from '~/services/customer/auth-flow';
import { PageLoader } from '~/services/ui/navigation/page-loader';
import { MailedLinkPage } from './mailed-link-page';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ProfileCustomerChangeUsernameExtPage: DeepLinkPageParams;
  }
}

interface Usernames {
  readonly OldUsername?: string;
  readonly NewUsername?: string;
}

/** Leads from the mail about another username to where it is confirmed. Whoever is logged in is logged out. */
@Component({
  selector: 'page-profile-customer-change-username-ext',
  imports: [EntryView],
  template: `
    <entry-view
      loadingKey="PROFILE.CHANGE_USERNAME.RetrieveFromDLink"
      [status]="viewStatus()"
      [warningKeys]="[warningLabelKey]"
      (home)="redirectToHome()"
    />
  `,
})
export class ProfileCustomerChangeUsernameExtPage extends MailedLinkPage<Usernames> {
  private readonly authFlow = inject(AuthFlow);

  protected readonly warningLabelKey = 'PROFILE.ALERTS.CHANGE_USERNAME_REQ_NOT_ACQUIRED.message';

  constructor() {
    super();
    inject(PageLoader).prepare(NavPages.PROFILE_CUSTOMER_CHANGE_USERNAME);
  }

  protected override readToken(token: string): Observable<Usernames> {
    return this.customerSvc.requestChangeUsername(
      { oldUsername: '', newUsername: '', token },
      { invalidSessionRetries: 1 },
    );
  }

  protected override goOn({ OldUsername, NewUsername }: Usernames, token: string): void {
    if (!OldUsername || !NewUsername) {
      this.setWarningState();
      return;
    }
    // Not before: a link that the operator does not know logs nobody out, nor one from which the traveller turns back.
    if (this.customerSvc.getCustomerInSession()) this.authFlow.logout(null).subscribe();
    const model = { token, emailOld: OldUsername, emailNew: NewUsername };
    void this.navigationHelper.resetToChangeUsernameConfirmPage({ model });
  }
}
