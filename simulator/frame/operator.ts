import { createAccounts } from '../data/customers';
import type { Account } from './account';
import { Clock } from './clock';
import { Sessions } from './sessions';
import { State } from './state';

/** All that one simulated operator knows. Several live side by side without sharing anything. */
export class Operator {
  readonly clock = new Clock();
  readonly sessions = new Sessions(this.clock);
  /** What the operator keeps for everybody, such as bookings by their code. */
  readonly state = new State();
  #accounts: Account[] | null = null;

  /** Made on first use, so that cards and points are valid at the time that a test has set. */
  get accounts(): Account[] {
    this.#accounts ??= createAccounts(this.clock.italy());
    return this.#accounts;
  }

  findAccount(username: string): Account | undefined {
    return this.accounts.find((account) => account.username.toLowerCase() === username.toLowerCase());
  }

  reset(): void {
    this.clock.followRealTime();
    this.sessions.closeAll();
    this.state.clear();
    this.#accounts = null;
  }
}
