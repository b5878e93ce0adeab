import type { AgentMessage } from '../../src/models/api/session-messages';
import { State } from './state';

/** Somebody who can log in. Services change the customer's record when points, credit or cards change. */
export class Account {
  /** What the operator keeps about the customer beyond the record that a login sends. */
  readonly state = new State();

  constructor(
    public username: string,
    public password: string,
    readonly description: string,
    /** Null for the anonymous account. */
    readonly agent: AgentMessage | null,
  ) {}
}
