import type {
  ClearSessionRequest,
  LoginAnswer,
  LoginRequest,
  LogoutRequest,
} from '../../src/models/api/session-messages';
import { ErrorCode } from '../../src/models/api/error-code';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Manager } from '../frame/operations';
import { openToAll } from '../frame/operations';

export const sessionManager = {
  Login: openToAll(({ Login }: LoginRequest, { operator }): LoginAnswer => {
    const account = operator.findAccount(Login.Username);
    if (account?.password !== Login.Password)
      throw new BackEndFailure(ErrorCode.AuthenticationFailedWithCredentials, 'Wrong user name or password');
    return { Signature: operator.sessions.open(account).signature, Agent: account.agent, Warnings: null };
  }),

  Logout: (_: LogoutRequest, { operator, session }) => operator.sessions.close(session),

  /** Forgets what was being booked; the session lives on. */
  ClearSession: (_: ClearSessionRequest, { session }) => session.state.clear(),
} satisfies Manager;
