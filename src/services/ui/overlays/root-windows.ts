import { inject, Injectable } from '@angular/core';
import { ErrorCode } from '~/models/api/error-code';
import type { EditorialContent } from '~/models/api/content-server-messages';
import { ScreenName } from '~/models/analytics/screen-name';
import { AuthFlowState } from '~/models/customer/auth-flow-state';
import { AppEvent } from '~/models/ui/app-event';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { NativeShell } from '~/services/device/native-shell';
import { EventsMng } from '~/services/ui/events-mng';
import type { OpenWindow } from '~/services/ui/overlays/open-window';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';

const PAUSE_BEFORE_AUTH_FLOW_MSEC = 500;
const FORWARD = { animated: true, direction: 'forward' } as const;
const OF_ITS_OWN_ACCORD = { unasked: true, outlivesPage: true } as const;

/** The windows that the app opens of its own accord. */
@Injectable({ providedIn: 'root' })
export class RootWindows {
  private readonly windows = inject(Windows);
  private readonly nav = inject(PageStack);
  private readonly auth = inject(AuthSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly eventsMng = inject(EventsMng);
  private readonly nativeShell = inject(NativeShell);

  /** As long as a guest sees the slides: the login that a link has asked for, which comes after them. */
  private greeting: { login?: object } | null = null;

  async openLoginPage(params: object = {}, isAsked = true): Promise<void> {
    if (this.greeting && isAsked) {
      this.greeting.login = params;
      return;
    }
    // One that the app has opened by itself makes way for that of a link, which knows where it leads.
    const open = this.windows.top();
    if (open?.name === NavPages.LOGIN || open?.name === NavPages.AUTH_FLOW) {
      if (!isAsked) return;
      await open.close();
    }
    const login = await this.windows.open(NavPages.LOGIN, params, isAsked ? {} : OF_ITS_OWN_ACCORD);
    void login.willClose.then((page) => page && this.nav.setRoot(page, undefined, FORWARD));
  }

  /** For a release that is out of date, or refused. Where the app cannot exit, a refused one stays covered. */
  async showReleaseWarningModal(code: number | undefined, exitOnDismiss = false): Promise<void> {
    if (code !== ErrorCode.CheckVersionWarning && code !== ErrorCode.CheckVersionError) return;
    const isWarning = code === ErrorCode.CheckVersionWarning;
    this.report(isWarning ? ScreenName.ReleaseObsoleteWarning : ScreenName.ReleaseObsoleteError);
    const message = await this.windows.open(
      'ReleaseMessageContent',
      { errorCode: code, isDismissible: isWarning, autoDismiss: isWarning },
      { ...OF_ITS_OWN_ACCORD, backdropDismiss: false, cssClass: `tv-modal-fit warning_${code}` },
    );
    if (!exitOnDismiss) return;
    void message.closed.then(async () => {
      if (!(await this.nativeShell.exitApp())) await this.showReleaseWarningModal(code, true);
    });
  }

  /** Greets with the slides, if there are any, and offers guests to log in. Ends when the first window is shown. */
  async boardingTimeFlow(contents: readonly EditorialContent[], canShowSignIn: boolean): Promise<void> {
    const isGuest = !this.auth.isCustomerLogged();
    if (isGuest && contents.length > 0) this.greeting = {};
    const carousel = await this.showBoardingModal(contents).catch((failure: unknown) => {
      this.endGreeting();
      throw failure;
    });
    if (!isGuest) return;
    if (carousel) void this.offerLoginUnder(carousel, canShowSignIn);
    else if (canShowSignIn) await this.showAuthFlowModal();
  }

  async showBoardingModal(contents: readonly EditorialContent[]): Promise<OpenWindow<AuthFlowState> | null> {
    if (contents.length === 0) return null;
    this.report(ScreenName.Boarding);
    return this.windows.open(
      NavPages.BOARDING,
      { contents, showForCustomer: !this.auth.isCustomerLogged() },
      { ...OF_ITS_OWN_ACCORD, animated: false, backdropDismiss: false, cssClass: 'tv-modal-full boarding-modal' },
    );
  }

  async showAuthFlowModal(state?: AuthFlowState, under?: OpenWindow): Promise<OpenWindow<PageName>> {
    const authFlow = await this.windows.open(NavPages.AUTH_FLOW, state && { state }, {
      backdropDismiss: false,
      cssClass: 'tv-modal-full auth-flow-modal',
      outlivesPage: true,
      // It belongs to the slides, or to the choice made on them.
      unasked: !state && !under,
      under,
    });
    void authFlow.closed.then((page) => page && this.nav.setRoot(page, undefined, FORWARD));
    return authFlow;
  }

  /**
   * The login waits under the slides, in the state that they are left with; skipped slides need not lead to one, nor do
   * those under which the traveller has logged in. That of a link takes its place, unless the traveller signs up.
   */
  private async offerLoginUnder(carousel: OpenWindow<AuthFlowState>, canShowSignIn: boolean): Promise<void> {
    const choice = carousel.willClose.then((state) => {
      const login = this.endGreeting();
      if (this.auth.isCustomerLogged()) return { state: null };
      return { state: state ?? (canShowSignIn || login ? AuthFlowState.Login : null), login };
    });
    await Promise.race([choice, new Promise((resolve) => setTimeout(resolve, PAUSE_BEFORE_AUTH_FLOW_MSEC))]);
    const isDue = this.greeting !== null && !this.greeting.login;
    const authFlow = isDue ? await this.showAuthFlowModal(undefined, carousel) : null;
    const { state, login } = await choice;
    if (login && state === AuthFlowState.Login) await this.openLoginPage(login);
    else if (!state) await authFlow?.close();
    else if (authFlow) this.eventsMng.publish(AppEvent.AuthFlowSwitchState, { data: state });
    else await this.showAuthFlowModal(state);
  }

  private endGreeting(): object | undefined {
    const login = this.greeting?.login;
    this.greeting = null;
    return login;
  }

  private report(screenName: ScreenName): void {
    this.analyticsSvc.setCurrentScreen({ screenName }).catch(() => undefined);
  }
}
