import type {
  ApplyCustomerPromotionBody,
  CustomerWriteAnswer,
  GetCustomerContactsAnswer,
  GetLoyaltyPointsAnswer,
  GetLoyaltyPointsBody,
  RetrieveFopAnswer,
  TrackingCustomerPromotionBody,
  TrackingUpgradeBody,
  UpsertCustomerAnswer,
  UpsertCustomerBody,
  UpsertCustomerContactsBody,
  UpsertFopBody,
} from '../../src/models/api/customer-messages';
import { FopOperation } from '../../src/models/api/customer-messages';
import type { ApiEnvelope } from '../../src/models/api/envelope';
import { ErrorCode } from '../../src/models/api/error-code';
import type { AgentMessage, ContactMessage, FopMessage } from '../../src/models/api/session-messages';
import { ChargeType } from '../../src/models/booking/charges/fee-code';
import { CustomerOperationType } from '../../src/models/customer/customer-upsert-request';
import { ownsPromotion, PERSONAL_VOUCHERS } from '../data/booking/promotions';
import { ADDRESS_BOOKS, createNewCustomer } from '../data/customers';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Context, Manager } from '../frame/operations';
import { Slot } from '../frame/state';
import { heldBy, keep, momentOf } from './booking/booking-file';
import { findBenefits } from './booking/loyalty-benefits';
import { totalOf } from './booking/payment/ledger';

const contacts = new Slot<ContactMessage[] | null>(() => null);

function customerOf({ session }: Context): AgentMessage {
  const { agent } = session.account;
  if (!agent) throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation, 'Nobody is logged in');
  return agent;
}

export const customerManager = {
  /** Anybody can sign up, also in a session that nobody is logged in to. */
  UpsertCustomer: ({ OperationType, Customer }: UpsertCustomerBody, { operator }: Context): UpsertCustomerAnswer => {
    const { FirstName: name, LastName: surname, LoginCredentials } = Customer;
    const { UserId: email, Password: password } = LoginCredentials;
    if (OperationType !== CustomerOperationType.ADD || !name || !surname || !email || !password)
      return { AcquiredRequest: false };
    if (operator.findAccount(email)) throw new BackEndFailure(ErrorCode.CustomerAcquiredEmailAlreadyInDb);
    const account = createNewCustomer({ name, surname, email, password }, operator.accounts, operator.clock.italy());
    operator.accounts.push(account);
    return { AcquiredRequest: true, CustomerId: account.agent?.CustomerId };
  },

  /** Takes the customer's voucher off the price of the booking that the session holds. */
  ApplyCustomerPromotion: ({ PromotionId }: ApplyCustomerPromotionBody, context: Context) => {
    const { operator, session } = context;
    const voucher = PERSONAL_VOUCHERS[PromotionId];
    const { file, quotedIn } = heldBy(session);
    if (!voucher || !ownsPromotion(customerOf(context), PromotionId))
      throw new BackEndFailure(ErrorCode.UnauthorizedPromotionUse);
    if (file.charges.some(({ code }) => code === PromotionId))
      throw new BackEndFailure(ErrorCode.PromotionAlreadyApplied);
    if (quotedIn !== 'EUR' || file.payments.length > 0 || totalOf(file, 'EUR') < voucher.from)
      throw new BackEndFailure(ErrorCode.PromotionNotAuthorizedForCurrentBooking);
    const discount = {
      code: PromotionId,
      type: ChargeType.Discount,
      amount: voucher.amount,
      currency: quotedIn,
      passenger: 0,
      ride: file.trips[0].rides[0],
      created: momentOf(operator, file),
    };
    keep(session, { file: { ...file, charges: [...file.charges, discount] } });
  },

  /** The request log has what was tracked. */
  TrackingCustomerPromotion: (_: TrackingCustomerPromotionBody, context: Context) => {
    customerOf(context);
  },

  /** The free lounges and upgrades that the customer has left. */
  GetLoyaltyPoints: ({ CustomerId }: GetLoyaltyPointsBody, context: Context): GetLoyaltyPointsAnswer => {
    if (customerOf(context).CustomerId !== CustomerId)
      throw new BackEndFailure(ErrorCode.AgentNotAuthorizedForOperation);
    return { LoyaltyBenefits: findBenefits(context) };
  },

  /** The request log has what was tracked. */
  TrackingUpgrade: (_: TrackingUpgradeBody) => {
    // Guests follow the links in mails too.
  },

  RetrieveFop: (_: ApiEnvelope, context: Context): RetrieveFopAnswer => ({ FopList: customerOf(context).FopList }),

  UpsertFop: ({ FopId: id, ...body }: UpsertFopBody, context: Context): CustomerWriteAnswer => {
    const customer = customerOf(context);
    const asked = id === null ? undefined : Number(id);
    const saved = customer.FopList ?? [];
    const others = saved.filter(({ FopId }) => FopId !== asked);
    const FopId =
      body.OperationType === FopOperation.ADD ? Math.max(5000, ...saved.map((fop) => fop.FopId)) + 1 : asked;
    if (FopId === undefined || (body.OperationType !== FopOperation.ADD && others.length === saved.length))
      return { AcquiredRequest: false };
    const fop: FopMessage = {
      FopId,
      PaymentMethodeCode: body.PaymentMethodCode,
      PaymentMethodeType: 'ExternalAccount',
      AccountNumber: `************${body.AccountNumber.slice(-4)}`,
      AccountNumberId: 80_000 + FopId,
      AccountName: body.AccountName,
      Expiration: body.Expiration,
    };
    customer.FopList = body.OperationType === FopOperation.DELETE ? others : [...others, fop];
    return { AcquiredRequest: true };
  },

  GetCustomerContacts: (_: ApiEnvelope, context: Context): GetCustomerContactsAnswer => {
    const { Email } = customerOf(context);
    return { Contacts: context.session.account.state.of(contacts) ?? [...(ADDRESS_BOOKS[Email] ?? [])] };
  },

  UpsertCustomerContacts: ({ Contacts }: UpsertCustomerContactsBody, context: Context): CustomerWriteAnswer => {
    customerOf(context);
    context.session.account.state.set(contacts, Contacts);
    return { AcquiredRequest: true };
  },
} satisfies Manager;
