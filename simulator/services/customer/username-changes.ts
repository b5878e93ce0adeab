/*
 * Changes a user name in two steps. The customer's request is checked and a token mailed to the
 * present user name; the token and the password together then carry the change out. The new name
 * isn't reserved in between, so the second step checks again that it is free.
 */
import type {
  ChangeUsernameBody,
  CustomerWriteAnswer,
  RequestChangeUsernameAnswer,
  RequestChangeUsernameBody,
} from '../../../src/models/api/customer-messages';
import { ErrorCode } from '../../../src/models/api/error-code';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context, Manager } from '../../frame/operations';
import { MailedRequests } from '../../frame/outbox';
import { Slot } from '../../frame/state';
import type { CustomerAccount } from './logged-in';
import { accountOf } from './logged-in';

/**
 * Holds the account itself, so the link also works in a session without login.
 */
interface Change {
  readonly account: CustomerAccount;
  readonly to: string;
}

/**
 * Unlike an unknown or expired token, one that was used has an error of its own.
 */
const changes = new Slot(
  () =>
    new MailedRequests<Change>({
      invalid: ErrorCode.RequestChangeUsernameTokenInvalidOrExpired,
      used: ErrorCode.RequestChangeUsernameTokenAlreadyUsed,
    }),
);

/**
 * The position is the request's Culture: English first, then Italian.
 */
const SUBJECTS = ['Confirm your new user name', 'Conferma il nuovo nome utente'];

function request(body: RequestChangeUsernameBody, context: Context): RequestChangeUsernameAnswer {
  const { operator } = context;
  const account = accountOf(context);
  const { OldUsername, NewUsername: to, Culture } = body;
  if (to.endsWith('.invalid')) throw new BackEndFailure(ErrorCode.RequestChangeUsernameInvalidDomain);
  // The old name must match in its exact case, and the new one must look like an address and be
  // free.
  if (OldUsername !== account.username || !to.includes('@') || operator.findAccount(to))
    throw new BackEndFailure(ErrorCode.RequestChangeUsernameInvalidRequest);
  const mail = { to: account.username, subject: SUBJECTS[Culture] };
  operator.state.of(changes).send(operator, mail, 'Customer_Account_CambiaUsername_Conferma.aspx', { account, to });
  return { AcquiredRequest: true };
}

/** Of the customer manager. */
export const usernameChanges = {
  RequestChangeUsername: (body: RequestChangeUsernameBody, context: Context): RequestChangeUsernameAnswer => {
    // With a token the request just shows the old and new names and leaves the token unused.
    if (!body.Token) return request(body, context);
    const { account, to } = context.operator.state.of(changes).read(body.Token, context.operator.clock);
    return { OldUsername: account.username, NewUsername: to };
  },

  /** Whoever has the link must know the password too. */
  ChangeUsername: ({ Token, Password }: ChangeUsernameBody, { operator }: Context): CustomerWriteAnswer => {
    const mailed = operator.state.of(changes);
    const { account, to } = mailed.read(Token, operator.clock);
    // Checked before the token is used up, so a mistyped password doesn't spoil the link.
    if (Password !== account.password) throw new BackEndFailure(ErrorCode.AuthenticationFailedWithCredentials);
    // Since the mail was sent, somebody may have taken the name, or the account may have been
    // deleted.
    if (operator.findAccount(to) || !operator.accounts.includes(account))
      throw new BackEndFailure(ErrorCode.RequestChangeUsernameInvalidRequest);
    mailed.use(Token, operator.clock);
    // The address is held as user name, in the agent and in the record. All three must change
    // together, since login data, pack holders and the profile are read from different ones.
    account.username = to;
    account.agent.Email = to;
    account.file.record = { ...account.file.record, Email: to };
    return { AcquiredRequest: true };
  },
} satisfies Manager;
