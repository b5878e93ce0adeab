import type { ApiAnswer } from '~/models/api/envelope';
import type { Agent } from './agent';
import type { AccountName } from './credentials';

/**
 * The session record: the last login's whole answer and who logged in. It never holds a password.
 * Its `Warnings` may be those of an earlier login: read a login's warnings from its own answer.
 */
export interface AuthInfo extends ApiAnswer {
  /** Null for the anonymous account. */
  Agent: Agent | null;
  Credentials: AccountName;
  /** Names this installation in the monitoring lines; new with every login that renews the session. */
  SessionId?: string;
}
