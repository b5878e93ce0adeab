import { randomUUID } from 'node:crypto';
import { ErrorCode } from '../../src/models/api/error-code';
import type { Account } from './account';
import { BackEndFailure } from './back-end-failure';
import type { Clock } from './clock';
import { State } from './state';

const IDLE_LIMIT_MSEC = 20 * 60 * 1000;

export class Session {
  /** What is being booked or bought; gone when the app clears the session. */
  readonly state = new State();
  lastUse = 0;

  constructor(
    readonly account: Account,
    /** The newest token. Earlier ones still name the session. */
    public signature: string,
  ) {}
}

/** Any number of sessions live side by side, also of one account, until they are closed or left idle. */
export class Sessions {
  readonly #bySignature = new Map<string, Session>();

  constructor(private readonly clock: Clock) {}

  open(account: Account): Session {
    this.#forgetIdle();
    return this.#sign(new Session(account, ''));
  }

  /** Gives the session a further token, as some answers do; calls still under way keep theirs. */
  renew(session: Session): string {
    return this.#sign(session).signature;
  }

  find(signature: unknown): Session {
    const session = this.#bySignature.get(String(signature));
    if (!session || this.#isIdle(session)) throw new BackEndFailure(ErrorCode.InvalidSessionToken);
    session.lastUse = this.clock.now().getTime();
    return session;
  }

  close(session: Session): void {
    for (const [signature, other] of this.#bySignature) if (other === session) this.#bySignature.delete(signature);
  }

  /** Lets every session die, as a restart of the operator would. */
  closeAll(): void {
    this.#bySignature.clear();
  }

  #sign(session: Session): Session {
    session.signature = randomUUID();
    session.lastUse = this.clock.now().getTime();
    this.#bySignature.set(session.signature, session);
    return session;
  }

  #isIdle(session: Session): boolean {
    return this.clock.now().getTime() - session.lastUse > IDLE_LIMIT_MSEC;
  }

  #forgetIdle(): void {
    for (const [signature, session] of this.#bySignature)
      if (this.#isIdle(session)) this.#bySignature.delete(signature);
  }
}
