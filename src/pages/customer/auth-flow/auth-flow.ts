import type { OnInit } from '@angular/core';
import {
  afterNextRender,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { AppCustomerUpsertComponent } from '~/components/customer/customer-upsert/customer-upsert';
import { LoginForm } from '~/components/customer/login-form/login-form';
import { AuthFlowState } from '~/models/customer/auth-flow-state';
import { AppEvent } from '~/models/ui/app-event';
import type { PageName } from '~/models/ui/nav-pages';
import { EventsMng } from '~/services/ui/events-mng';
import { OpenWindow } from '~/services/ui/overlays/open-window';
import { HEADING } from '~/services/ui/navigation/page-focus';

export interface AuthFlowParams {
  readonly state?: AuthFlowState;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    AuthFlowPage: AuthFlowParams;
  }
  interface WindowResults {
    AuthFlowPage: PageName;
  }
}

const PAUSE_BEFORE_REPORT_MSEC = 500;

/**
 * Offers guests to log in or sign up when the app starts. Closes with the page to show next, or with nothing.
 */
@Component({
  selector: 'page-auth-flow',
  imports: [AppCustomerUpsertComponent, LoginForm],
  templateUrl: './auth-flow.html',
  styles: `
    section {
      display: flex;
      position: absolute;
      inset: 0;
      flex-direction: column;
    }
    section[hidden] {
      display: none;
    }
  `,
})
export class AuthFlowPage implements OnInit {
  readonly params = input<AuthFlowParams>({});

  private readonly window = inject<OpenWindow<PageName>>(OpenWindow);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly eventsMng = inject(EventsMng);
  private readonly injector = inject(Injector);
  private readonly loginComp = viewChild.required(LoginForm);
  private readonly signUpComp = viewChild(AppCustomerUpsertComponent);

  protected readonly AuthFlowState = AuthFlowState;
  protected readonly flowState = signal(AuthFlowState.Login);

  constructor() {
    const listening = this.eventsMng.subscribe(AppEvent.AuthFlowSwitchState, ({ data }) =>
      this.changeFlowState(data as AuthFlowState),
    );
    inject(DestroyRef).onDestroy(() => listening.unsubscribe());
  }

  ngOnInit(): void {
    this.flowState.set(this.params().state ?? AuthFlowState.Login);
    this.trackAnalytics();
  }

  protected switchState(): void {
    this.changeFlowState(this.flowState() === AuthFlowState.Login ? AuthFlowState.SignUp : AuthFlowState.Login);
  }

  protected dismiss(page?: PageName): void {
    void this.window.close(page);
  }

  /** Neither form keeps what was typed: the one to sign up is made anew each time. */
  private changeFlowState(state: AuthFlowState): void {
    if (state !== this.flowState()) {
      this.loginComp().theForm().reset({ username: '', password: '' });
      // A new form needs a moment until it can take the focus.
      afterNextRender(() => requestAnimationFrame(() => this.focusHeading()), { injector: this.injector });
    }
    this.flowState.set(state);
    this.trackAnalytics();
  }

  /** Keyboard and screen reader would stay in the form that is now hidden. */
  private focusHeading(): void {
    const shown = this.host.nativeElement.querySelector('section:not([hidden])');
    const heading = shown?.querySelector<HTMLElement>(HEADING);
    if (!heading) return;
    heading.tabIndex = -1;
    heading.focus();
  }

  private trackAnalytics(): void {
    setTimeout(() => (this.signUpComp() ?? this.loginComp()).trackAnalytics(), PAUSE_BEFORE_REPORT_MSEC);
  }
}
