import type { Action } from '@ngrx/store';
import { createAction } from '@ngrx/store';
import type { ErrorApi } from '~/models/api/error-api';
import type { AuthInfo } from '~/models/customer/auth-info';
import type { Credentials } from '~/models/customer/credentials';

/** Carries the password to the effect that logs in: never log this action. The follow-ups run only after a success. */
export const Login = createAction(
  '[AUTH] LOGIN',
  (
    payload: Credentials,
    onCompleteActions: readonly Action[] = [],
    showLoader?: boolean,
    justRegistered?: boolean,
  ) => ({
    payload,
    onCompleteActions,
    showLoader,
    justRegistered,
  }),
);

/** With `skipEffects` the session record only brings the store up to date: nobody has logged in. */
export const LoginSuccess = createAction(
  '[AUTH] LOGIN_SUCCESS',
  (
    payload: Partial<AuthInfo>,
    onCompleteActions: readonly Action[] = [],
    skipEffects?: boolean,
    justRegistered?: boolean,
  ) => ({ payload, onCompleteActions, skipEffects, justRegistered }),
);

/** With `staysLogged` a customer was only asked for the password again, and has mistyped it. */
export const LoginFail = createAction('[AUTH] LOGIN_FAIL', (payload: ErrorApi, staysLogged?: boolean) => ({
  payload,
  staysLogged,
}));
