import { Component, computed, inject, input } from '@angular/core';
import type { LoginFormParams } from '~/components/customer/login-form/login-form';
import { LoginForm } from '~/components/customer/login-form/login-form';
import { UrlHelper } from '~/models/common/url-helper';
import type { DeepLinkParamItem } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';
import type { PageName } from '~/models/ui/nav-pages';
import { findPageName } from '~/models/ui/nav-pages';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface LoginPageParams extends Partial<LoginFormParams> {
  /** From a link whose target is for customers only. */
  readonly deeplinkParams?: readonly DeepLinkParamItem[];
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    LoginPage: LoginPageParams;
  }
  interface WindowResults {
    LoginPage: PageName;
  }
}

/** The window in which a customer logs in. Closes with the page to show next, or with nothing. */
@Component({
  selector: 'page-login',
  imports: [LoginForm],
  template: `<app-login-comp [navParams]="navParams()" (dismissModalAct)="dismiss($event.payload)" />`,
})
export class LoginPage {
  readonly params = input<LoginPageParams>({});

  private readonly window = inject<OpenWindow<PageName>>(OpenWindow);

  protected readonly navParams = computed<LoginFormParams>(() => {
    const { username = '', fromPage, toPage, deeplinkParams } = this.params();
    if (!deeplinkParams?.length) return { username, fromPage, toPage };
    const target = UrlHelper.GetValueByType(DeepLinkParam.RedirectToPage, deeplinkParams);
    return { username: '', fromPage, toPage: findPageName(target) };
  });

  protected dismiss(page?: PageName): void {
    void this.window.close(page);
  }
}
