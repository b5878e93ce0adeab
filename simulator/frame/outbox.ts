import { randomUUID } from 'node:crypto';
import { INSTALLATION } from '../../src/config/installation';
import type { ErrorCode } from '../../src/models/api/error-code';
import { BackEndFailure } from './back-end-failure';
import type { Clock } from './clock';
import type { Operator } from './operator';
import { Slot } from './state';

/** One mail that the operator has sent, with the address to which it leads, without its host. */
export interface Mail {
  readonly to: string;
  readonly subject: string;
  readonly link: string;
}

/** All mails, oldest first. */
export const outbox = new Slot<Mail[]>(() => []);

const VALID_MSEC = 24 * 60 * 60 * 1000;

interface Sent<Request> {
  readonly request: Request;
  readonly until: number;
  isUsed: boolean;
}

/** What customers have asked for and must confirm by a mailed link, which works once and for a day. */
export class MailedRequests<Request> {
  readonly #sent = new Map<string, Sent<Request>>();

  /** Which failures a link ends in that is unknown or too old, or used. */
  constructor(private readonly codes: { readonly invalid: ErrorCode; readonly used: ErrorCode }) {}

  send({ clock, state }: Operator, mail: Omit<Mail, 'link'>, page: string, request: Request): void {
    const token = randomUUID();
    this.#sent.set(token, { request, until: clock.now().getTime() + VALID_MSEC, isUsed: false });
    state.of(outbox).push({ ...mail, link: `${new URL(INSTALLATION.ticketSite).pathname}${page}?token=${token}` });
  }

  read(token: string, clock: Clock): Request {
    return this.#find(token, clock).request;
  }

  use(token: string, clock: Clock): void {
    this.#find(token, clock).isUsed = true;
  }

  #find(token: string, clock: Clock): Sent<Request> {
    const sent = this.#sent.get(token);
    if (!sent || sent.until < clock.now().getTime()) throw new BackEndFailure(this.codes.invalid);
    if (sent.isUsed) throw new BackEndFailure(this.codes.used);
    return sent;
  }
}
