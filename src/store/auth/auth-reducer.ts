import { createReducer, on } from '@ngrx/store';
import type { Agent } from '~/models/customer/agent';
import type { AccountName } from '~/models/customer/credentials';
import { Login, LoginFail, LoginSuccess } from './auth-actions';

export interface AuthState {
  readonly Signature: string | null;
  readonly Agent: Agent | null;
  /** Never with the password. */
  readonly Credentials: AccountName | null;
}

const initialState: AuthState = { Signature: '', Agent: null, Credentials: null };

export const authReducer = createReducer(
  initialState,
  on(Login, (state, { payload: { username } }) => ({ ...state, Credentials: { username } })),
  on(LoginSuccess, (state, { payload }) => {
    const { Signature = state.Signature, Agent = state.Agent, Credentials = state.Credentials } = payload;
    return { Signature, Agent, Credentials: Credentials && { username: Credentials.username } };
  }),
  on(LoginFail, (state, { staysLogged }) => (staysLogged ? state : { ...state, Signature: null, Agent: null })),
);
