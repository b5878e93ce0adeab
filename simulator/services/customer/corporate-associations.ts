/*
 * Ties a customer's account to a company e-mail address and undoes this again. Joining takes two
 * steps: the customer's request is checked and a token mailed to the company address, and the
 * account changes when that token comes back. Leaving takes effect at once. EmailAziendale in the
 * record tells whether an account is associated, and the level from before is kept in the
 * account's own state.
 */
import type {
  CustomerWriteAnswer,
  ManageCorporateToCustomerAssociationBody,
  RequestManageCorporateToCustomerAssociationAnswer,
  RequestManageCorporateToCustomerAssociationBody,
} from '../../../src/models/api/customer-messages';
import { CorporateAssociationOperation } from '../../../src/models/api/customer-messages';
import { ErrorCode } from '../../../src/models/api/error-code';
import { LoyaltyLevel } from '../../../src/models/loyalty/loyalty-level';
import { CORPORATE_DOMAIN } from '../../data/customer-files';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context, Manager } from '../../frame/operations';
import { MailedRequests } from '../../frame/outbox';
import { Slot } from '../../frame/state';
import type { CustomerAccount } from './logged-in';
import { accountOf } from './logged-in';

/**
 * What a mailed token stands for. It holds the account itself, so the confirmation doesn't need
 * the customer's session.
 */
interface Association {
  readonly account: CustomerAccount;
  readonly email: string;
}

/**
 * Both cases have the same code, so a link that was used already is reported like one that is
 * unknown or has expired.
 */
const associations = new Slot(
  () =>
    new MailedRequests<Association>({
      invalid: ErrorCode.CorporateTirvoStarAssociationTokenInvalidOrExpired,
      used: ErrorCode.CorporateTirvoStarAssociationTokenInvalidOrExpired,
    }),
);

/** The private level to which a customer goes back. */
const levelBefore = new Slot<string | null>(() => null);

/**
 * A level that isn't listed here becomes CorporatePremium in associate.
 */
const CORPORATE_LEVELS: Readonly<Record<string, string>> = {
  [LoyaltyLevel.Privilege]: LoyaltyLevel.CorporatePrivilege,
  [LoyaltyLevel.PrivilegePlus_exPlatinum]: LoyaltyLevel.CorporatePrivilegePlus_exPlatinum,
};

/**
 * Indexed by the request's Culture, so the order matters: 0 is English, 1 is Italian.
 */
const SUBJECTS = ['Confirm your company’s address', 'Conferma l’indirizzo aziendale'];

/**
 * The level is held in two places, which must agree. Not every agent has LoyaltyInfo.
 */
function setLevel({ agent }: CustomerAccount, level: string): void {
  agent.LoyaltyLevel = level;
  if (agent.LoyaltyInfo) agent.LoyaltyInfo.LoyaltyLevel = level;
}

function associate({ account, email }: Association): void {
  const { agent, file, state } = account;
  // Must come before setLevel, which overwrites the level that is to be remembered.
  state.set(levelBefore, agent.LoyaltyLevel);
  setLevel(account, CORPORATE_LEVELS[agent.LoyaltyLevel] ?? LoyaltyLevel.CorporatePremium);
  file.record = { ...file.record, EmailAziendale: email };
}

function dissociate(account: CustomerAccount): void {
  const { agent, file, state } = account;
  // Without a remembered level, as for an account that didn't join through associate, the private
  // one comes from the name: 'X_Corporate' becomes 'X'.
  setLevel(account, state.of(levelBefore) ?? agent.LoyaltyLevel.replace('_Corporate', ''));
  file.record = { ...file.record, EmailAziendale: '' };
}

function request(
  { CustomerId, CorporateEmail = '', Operation, Culture }: RequestManageCorporateToCustomerAssociationBody,
  context: Context,
): CustomerWriteAnswer {
  const account = accountOf(context);
  const { CanCorporateAssociate, EmailAziendale } = account.file.record;
  // The id must be the customer's own, and the record must allow an association at all.
  if (CustomerId !== account.agent.CustomerId || !CanCorporateAssociate) return { AcquiredRequest: false };
  if (Operation === CorporateAssociationOperation.Dissociate) {
    // Leaving requires the address that is associated now, in whatever case.
    if (!EmailAziendale || CorporateEmail.toLowerCase() !== EmailAziendale.toLowerCase())
      return { AcquiredRequest: false };
    dissociate(account);
    return { AcquiredRequest: true };
  }
  // One address at a time: to join with another, the customer has to leave first.
  if (EmailAziendale) return { AcquiredRequest: false };
  if (!CorporateEmail.toLowerCase().endsWith(`@${CORPORATE_DOMAIN}`))
    throw new BackEndFailure(ErrorCode.CorporateTirvoStarAssociationInvalidDomain);
  context.operator.state
    .of(associations)
    .send(
      context.operator,
      { to: CorporateEmail, subject: SUBJECTS[Culture] },
      'Customer_Account_Corporate_Conferma.aspx',
      { account, email: CorporateEmail },
    );
  return { AcquiredRequest: true };
}

/** Of the customer manager: joining a business account by its e-mail address, and leaving it. */
export const corporateAssociations = {
  RequestManageCorporateToCustomerAssociation: (
    body: RequestManageCorporateToCustomerAssociationBody,
    context: Context,
  ): RequestManageCorporateToCustomerAssociationAnswer => {
    // Without a token this starts the request. With one it tells what the link would confirm,
    // needs no login and doesn't use the token up.
    if (!body.Token) return request(body, context);
    const { account, email } = context.operator.state.of(associations).read(body.Token, context.operator.clock);
    return { CustomerId: account.agent.CustomerId, CorporateEmail: email };
  },

  /** Also for guests: the link is the proof. */
  ManageCorporateToCustomerAssociation: (
    { Token }: ManageCorporateToCustomerAssociationBody,
    { operator }: Context,
  ): CustomerWriteAnswer => {
    const mailed = operator.state.of(associations);
    // The association has to be read before the token is marked as used, and the account changes
    // after both.
    const association = mailed.read(Token, operator.clock);
    mailed.use(Token, operator.clock);
    associate(association);
    return { AcquiredRequest: true };
  },
} satisfies Manager;
