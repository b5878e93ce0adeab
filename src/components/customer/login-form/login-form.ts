import type { OnInit } from '@angular/core';
import { Component, effect, inject, Injector, input, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { email, form, FormField, required } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ActionsSubject, Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { submitForm } from '~/components/ui/forms/submit-form';
import { TvCta } from '~/components/ui/tv-cta';
import { TvField } from '~/components/ui/forms/tv-field';
import { TvIcon } from '~/components/ui/tv-icon';
import { ENV } from '~/config/env';
import { TrimInputTextDirective } from '~/directives/ui/trim-input-text';
import { ScreenName } from '~/models/analytics/screen-name';
import type { Agent } from '~/models/customer/agent';
import { AuthFlowState } from '~/models/customer/auth-flow-state';
import type { ComponentEvent } from '~/models/ui/component-event';
import type { PageName } from '~/models/ui/nav-pages';
import { NavPages } from '~/models/ui/nav-pages';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AuthFlow } from '~/services/customer/auth-flow';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { Login, LoginFail } from '~/store/auth/auth-actions';
import { storeAgent } from '~/store/auth/auth-selectors';

export interface LoginFormParams {
  readonly username: string;
  readonly fromPage?: PageName;
  /** Where a login leads; Home unless given. */
  readonly toPage?: PageName | null;
}

/**
 * Logs a customer in, and asks its host to close with the page to show next. A failed login is told by the store's
 * effect, and the form stays as it was filled in.
 */
@Component({
  selector: 'app-login-comp',
  imports: [
    FormField,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonToolbar,
    SentenceCasePipe,
    TranslatePipe,
    TrimInputTextDirective,
    TvCta,
    TvField,
    TvIcon,
  ],
  templateUrl: './login-form.html',
  styleUrl: './login-form.css',
})
export class LoginForm implements OnInit {
  /** Beside the sign-up form, in the window that is offered to guests when the app starts. */
  readonly authFlowMode = input(false);
  readonly authFlowCurrentView = input<AuthFlowState>();
  readonly navParams = input<LoginFormParams>({ username: '' });

  readonly switchFlowStateAct = output<ComponentEvent<AuthFlowState, LoginForm>>();
  readonly dismissModalAct = output<ComponentEvent<PageName | undefined, LoginForm>>();

  private readonly store = inject(Store);
  private readonly settings = inject(SettingsSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly iabService = inject(IabSvc);
  private readonly injector = inject(Injector);

  private readonly account = signal({ username: '', password: '' });
  readonly theForm = form(this.account, (path) => {
    required(path.username, { message: 'ERROR_MSG_BOX.EMAIL' });
    email(path.username, { message: 'ERROR_MSG_BOX.EMAIL' });
    required(path.password, { message: 'ERROR_MSG_BOX.PASSWORD' });
  });

  protected readonly inputType = signal<'password' | 'text'>('password');
  /** A login is under way. */
  protected readonly redirectOnUpdateCustomer = signal(false);
  private isForGuest = false;

  constructor() {
    const customer = this.store.selectSignal(storeAgent);
    effect(() => {
      const agent = customer();
      untracked(() => this.onCustomer(agent));
    });
    inject(ActionsSubject)
      .pipe(
        filter(({ type }) => type === LoginFail.type),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.redirectOnUpdateCustomer.set(false));
  }

  ngOnInit(): void {
    this.theForm.username().value.set(this.navParams().username);
    if (!this.authFlowMode()) this.trackAnalytics();
  }

  trackAnalytics(): void {
    if (!this.authFlowMode()) void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.Login });
    else if (this.authFlowCurrentView() === AuthFlowState.Login)
      void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.BoardingLogin });
  }

  protected onSubmit(event: Event): void {
    event.preventDefault();
    submitForm(this.theForm, () => this.login());
  }

  protected togglePasswordMode(): void {
    this.inputType.update((type) => (type === 'password' ? 'text' : 'password'));
  }

  protected redirectToSignUpPage(): void {
    if (this.authFlowMode()) this.switchFlowStateAct.emit({ payload: AuthFlowState.SignUp, emitter: this });
    else this.dismissModal(NavPages.PROFILE_CUSTOMER_UPSERT);
  }

  protected redirectToPasswordResetExt(): void {
    const { passwordReset } = ENV.api;
    this.iabService.createBrowserTab(passwordReset.BASE_URL + passwordReset[this.settings.language()]);
  }

  protected dismissModal(page?: PageName): void {
    this.redirectOnUpdateCustomer.set(false);
    this.dismissModalAct.emit({ payload: page, emitter: this });
  }

  /** A customer may have been asked for the password again. */
  protected continueAsGuest(): void {
    this.dismissModal();
    if (!this.isForGuest) this.injector.get(AuthFlow).goOnAsGuest();
  }

  private login(): void {
    if (this.redirectOnUpdateCustomer()) return;
    this.redirectOnUpdateCustomer.set(true);
    const justRegistered = this.navParams().fromPage === NavPages.PROFILE_CUSTOMER_UPSERT;
    this.store.dispatch(Login(this.account(), [], true, justRegistered));
  }

  private onCustomer(customer: Agent | null): void {
    if (customer) this.theForm.username().value.set(customer.Email);
    // A link may open this window while a login that was begun before it is still under way.
    const isDone = this.isForGuest && !!customer && !this.authFlowMode();
    this.isForGuest = !customer;
    if (isDone || this.redirectOnUpdateCustomer()) this.dismissModal(this.navParams().toPage ?? NavPages.HOME);
  }
}
