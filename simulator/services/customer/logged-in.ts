/*
 * Finds the account behind a session for handlers that need a login, or throws.
 */
import { ErrorCode } from '../../../src/models/api/error-code';
import type { AgentMessage } from '../../../src/models/api/session-messages';
import type { Account } from '../../frame/account';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context } from '../../frame/operations';

/**
 * An account whose agent is known to exist, so callers needn't test for null.
 */
export type CustomerAccount = Account & { readonly agent: AgentMessage };

const isCustomers = (account: Account): account is CustomerAccount => account.agent !== null;

/** @throws BackEndFailure in the anonymous account's session, and once the account is deleted */
export function accountOf({ operator, session: { account } }: Context): CustomerAccount {
  // A session keeps its account object after the deletion, so the list must be asked as well.
  if (!isCustomers(account) || !operator.accounts.includes(account))
    throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation, 'Nobody is logged in');
  return account;
}

export const customerOf = (context: Context): AgentMessage => accountOf(context).agent;
