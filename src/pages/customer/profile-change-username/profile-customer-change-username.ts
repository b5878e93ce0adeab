import type { OnInit } from '@angular/core';
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ChangeUsernameConfirmFormComponent } from '~/components/customer/change-username/change-username-confirm-form';
import { ChangeUsernameRequestFormComponent } from '~/components/customer/change-username/change-username-request-form';
import { LoginNotifierComponent } from '~/components/customer/login-notifier';
import { TvMenuButton } from '~/components/ui/tv-menu-button';
import { TvPageHeader } from '~/components/ui/tv-page-header';
import { ScreenName } from '~/models/analytics/screen-name';
import type { ChangeUsernameConfirmData } from '~/models/customer/change-username-confirm-data';
import type { PageName } from '~/models/ui/nav-pages';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

export interface ChangeUsernameParams {
  readonly mode?: 'request' | 'confirm';
  /** To confirm. */
  readonly model?: ChangeUsernameConfirmData;
  readonly username?: string;
  readonly fromPage?: PageName;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    ProfileCustomerChangeUsernamePage: ChangeUsernameParams;
  }
}

/** Both steps to another username: asking for it, and after the mail confirming it. */
@Component({
  selector: 'page-profile-customer-change-username',
  imports: [
    ChangeUsernameConfirmFormComponent,
    ChangeUsernameRequestFormComponent,
    LoginNotifierComponent,
    SafeHtmlPipe,
    SentenceCasePipe,
    TranslatePipe,
    TvMenuButton,
    TvPageHeader,
  ],
  template: `
    <tv-page-header [heading]="'PAGE_TITLE.PROFILE-CHANGE-USERNAME.' + mode() | translate | sentenceCase">
      <tv-menu-button start />
      <login-notifier end />
    </tv-page-header>
    @if (confirmData(); as data) {
      <change-username-confirm-form [confirmData]="data">
        <p class="tv-card" [innerHTML]="'PROFILE.CHANGE_USERNAME.ConfirmForm.intro' | translate | safeHtml"></p>
      </change-username-confirm-form>
    } @else {
      <change-username-request-form />
    }
  `,
})
export class ProfileCustomerChangeUsernamePage extends TraceablePage implements OnInit {
  readonly params = input<ChangeUsernameParams>({});

  protected readonly mode = computed(() => this.params().mode ?? 'request');
  protected readonly confirmData = computed(() => (this.mode() === 'confirm' ? this.params().model : undefined));

  ngOnInit(): void {
    this.screenName =
      this.mode() === 'confirm' ? ScreenName.ProfileChangeUsernameConfirm : ScreenName.ProfileChangeUsernameRequest;
  }
}
