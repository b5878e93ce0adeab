import { Injectable, inject, Injector } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import type { Action } from '@ngrx/store';
import { concatMap, defer, delay, filter, finalize, first, mergeMap, switchMap, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import type { AuthInfo } from '~/models/customer/auth-info';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { CacheSvc } from '~/services/api/cache-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { CustomerPrefsSvc } from '~/services/customer/customer-prefs-svc';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { LoaderUI } from '~/services/ui/overlays/loader-ui';
import { Login, LoginFail, LoginSuccess } from '~/store/auth/auth-actions';

/** After what whoever logs in is waiting for. */
const PAUSE_BEFORE_TICKETS_MSEC = 2_000;

@Injectable()
export class AuthEffects {
  private readonly actions$ = inject(Actions);
  private readonly auth = inject(AuthSvc);
  private readonly customerPrefSvc = inject(CustomerPrefsSvc);
  private readonly cacheService = inject(CacheSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly appStatusSvc = inject(AppStatusSvc);
  private readonly alertUI = inject(AlertUI);
  private readonly loaderUI = inject(LoaderUI);
  private readonly injector = inject(Injector);

  readonly login$ = createEffect(() =>
    this.actions$.pipe(
      ofType(Login),
      mergeMap((action) => this.login(action).pipe(concatMap((result) => this.conclude(action, result)))),
    ),
  );

  readonly loginSuccess$ = createEffect(
    () =>
      this.actions$.pipe(
        ofType(LoginSuccess),
        filter(({ skipEffects }) => !skipEffects),
        tap(({ justRegistered }) => {
          if (this.auth.isCustomerLogged()) this.reportLogin(justRegistered);
          this.cacheService.invalidate();
          this.customerPrefSvc.saveFopByCustomer(this.auth.currentInfo.Agent).catch(() => undefined);
        }),
      ),
    { dispatch: false },
  );

  /** Home stands before anything that reads tickets is loaded. Of several logins the last one counts. */
  readonly downloadTickets$ = createEffect(
    () =>
      this.actions$.pipe(
        ofType(LoginSuccess),
        filter(({ skipEffects }) => !skipEffects),
        switchMap(() =>
          this.appStatusSvc.stateNotifier.pipe(
            first(({ bootStatus }) => bootStatus === 'completedSuccess'),
            delay(PAUSE_BEFORE_TICKETS_MSEC),
          ),
        ),
        tap(() => void this.downloadTickets().catch(() => undefined)),
      ),
    { dispatch: false },
  );

  private login({ payload, showLoader }: ReturnType<typeof Login>): Observable<AuthInfo | ErrorApi> {
    return defer(() => {
      // The button that was pressed shows its progress.
      if (showLoader) void this.loaderUI.present({ seeThrough: true });
      return this.auth.login(payload);
    }).pipe(finalize(() => void this.loaderUI.dismiss()));
  }

  /** The follow-ups of a login run only once somebody is logged in. */
  private conclude(
    { onCompleteActions, justRegistered }: ReturnType<typeof Login>,
    result: AuthInfo | ErrorApi,
  ): readonly Action[] {
    if (result instanceof ErrorApi) {
      this.alertUI.showAlertByErrorApi(result, 'AUTH');
      return [LoginFail(result, this.auth.isCustomerLogged())];
    }
    const { Credentials, Signature, Agent } = result;
    return [
      LoginSuccess({ Credentials, Signature, Agent }, onCompleteActions, false, justRegistered),
      ...onCompleteActions,
    ];
  }

  private async downloadTickets(): Promise<void> {
    const { TicketPrefSvc } = await import('~/services/ticket/ticket-pref-svc');
    this.injector.get(TicketPrefSvc).downloadTickets();
  }

  private reportLogin(justRegistered?: boolean): void {
    this.analyticsSvc
      .trackEventLogin(justRegistered)
      .then(() => this.analyticsSvc.trackAuthUser())
      .catch(() => undefined);
  }
}
