/*
 * Signs customers up and shows, changes or deletes their profiles. The form goes to register or
 * change by its operation type, and both store it in the shape that readForm gives. Accounts live
 * in the operator's list; deletion takes one out and notes its address, which later sign-ups are
 * checked against. Apart from signing up, everything here works on the account that is logged in.
 */
import type {
  CustomerWriteAnswer,
  DeleteCustomerProfileBody,
  RetrieveCustomerAnswer,
  UpsertCustomerAnswer,
  UpsertCustomerBody,
} from '../../../src/models/api/customer-messages';
import type { ApiEnvelope } from '../../../src/models/api/envelope';
import { ErrorCode } from '../../../src/models/api/error-code';
import { CustomerOperationType } from '../../../src/models/customer/customer-upsert-request';
import { createNewCustomer } from '../../data/customers';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Context, Manager } from '../../frame/operations';
import { Slot } from '../../frame/state';
import { hasTripsLeft } from '../carnets';
import { accountOf } from './logged-in';

/** The addresses of deleted accounts. */
const removedEmails = new Slot(() => new Set<string>());

/** What the form has sent, as the profile gives it back. */
const readForm = ({ Customer }: UpsertCustomerBody): RetrieveCustomerAnswer => ({
  Name: Customer.FirstName,
  SurnameLegalName: Customer.LastName,
  Gender: Customer.Gender,
  DOB: Customer.DOB ?? '',
  Address: [Customer.Address],
  ...Customer.Consensus,
  ...(Customer.MobilePhone !== undefined && { MobilePhone: Customer.MobilePhone }),
});

/** Anybody can sign up, also in a session that nobody is logged in to. */
function register(body: UpsertCustomerBody, { operator }: Context): UpsertCustomerAnswer {
  const { UserId: email, Password: password } = body.Customer.LoginCredentials;
  // An address in use and one of a deleted account have different errors, so the two are looked up
  // separately.
  if (operator.findAccount(email)) throw new BackEndFailure(ErrorCode.CustomerAcquiredEmailAlreadyInDb);
  // The set holds addresses in lower case, as DeleteCustomerProfile adds them, so the lookup must
  // do the same.
  if (operator.state.of(removedEmails).has(email.toLowerCase()))
    throw new BackEndFailure(ErrorCode.CustomerEmailRemovedRecently);
  const account = createNewCustomer({ email, password }, readForm(body), operator.accounts, operator.clock.italy());
  // From here on the account can be found. The session isn't touched, so signing up doesn't log
  // the customer in.
  operator.accounts.push(account);
  return { AcquiredRequest: true, CustomerId: account.agent?.CustomerId };
}

/** User name and password stay: they only prove who asks. */
function change(body: UpsertCustomerBody, context: Context): UpsertCustomerAnswer {
  const { agent, username, password, file } = accountOf(context);
  const { CustomerId, LoginCredentials } = body.Customer;
  // A wrong id or user name is refused with false, a wrong password with an error. The case of the
  // user name doesn't matter, that of the password does.
  if (CustomerId !== agent.CustomerId || LoginCredentials.UserId.toLowerCase() !== username.toLowerCase())
    return { AcquiredRequest: false };
  if (LoginCredentials.Password !== password) throw new BackEndFailure(ErrorCode.AuthenticationFailedWithCredentials);
  // readForm leaves MobilePhone out when the form has none. Without taking it out here, the old
  // number would survive the merge.
  const { MobilePhone: _, ...record } = file.record;
  file.record = { ...record, ...readForm(body) };
  // Name and phone number are also held by the agent, from which a pack takes its holder's name,
  // so they change together with the record. A missing number is '' there, but absent from the
  // record.
  agent.Name = body.Customer.FirstName;
  agent.Surname = body.Customer.LastName;
  agent.PhoneNumber = body.Customer.MobilePhone ?? '';
  return { AcquiredRequest: true, CustomerId };
}

/** Of the customer manager. */
export const customerRecords = {
  UpsertCustomer: (body: UpsertCustomerBody, context: Context): UpsertCustomerAnswer => {
    const { FirstName, LastName, LoginCredentials } = body.Customer;
    // Applies to both operations, so a change must send the password as well.
    if (!FirstName || !LastName || !LoginCredentials.UserId || !LoginCredentials.Password)
      return { AcquiredRequest: false };
    // Every operation type other than ADD is handled as a change.
    return body.OperationType === CustomerOperationType.ADD ? register(body, context) : change(body, context);
  },

  RetrieveCustomer: (_: ApiEnvelope, context: Context): RetrieveCustomerAnswer => ({
    Signature: context.session.signature,
    ...accountOf(context).file.record,
  }),

  /** Who still has trips or money with the operator stays. */
  DeleteCustomerProfile: ({ CustomerID, Email }: DeleteCustomerProfileBody, context: Context): CustomerWriteAnswer => {
    const { operator } = context;
    const account = accountOf(context);
    const { agent } = account;
    // Here the address must match exactly, including its case.
    if (CustomerID !== agent.CustomerId || Email !== agent.Email) return { AcquiredRequest: false };
    // Packs that are over or used up don't stand in the way.
    if (hasTripsLeft(operator, CustomerID)) throw new BackEndFailure(ErrorCode.FailedCustomerDeleteActiveProduct);
    if (agent.CreditShell > 0) throw new BackEndFailure(ErrorCode.FailedCustomerDeleteActivePurse);
    // accountOf has made sure that the account is in the list. For one that isn't, indexOf would
    // give -1 and splice would remove the last account. The session still points to the deleted
    // account, and its next accountOf throws.
    operator.accounts.splice(operator.accounts.indexOf(account), 1);
    operator.state.of(removedEmails).add(Email.toLowerCase());
    return { AcquiredRequest: true };
  },
} satisfies Manager;
