/*
 * Handles what customers do with their account: vouchers, saved means of payment, contacts and
 * invoice profiles. It also joins the handlers for records, user names, corporate associations and
 * points into one manager. Handlers that need a login get the customer through customerOf or
 * accountOf, which throw for a guest. Lists are written straight to the account, while a voucher
 * changes the booking that the session holds.
 */
import type {
  ApplyCustomerPromotionBody,
  CustomerWriteAnswer,
  GetCustomerContactsAnswer,
  RetrieveFopAnswer,
  RetrieveInvoiceProfileAnswer,
  TrackingCustomerPromotionBody,
  TrackingUpgradeBody,
  UpsertCustomerContactsBody,
  UpsertFopBody,
  UpsertInvoiceProfileBody,
} from '../../src/models/api/customer-messages';
import { FopOperation } from '../../src/models/api/customer-messages';
import type { ApiAnswer, ApiEnvelope } from '../../src/models/api/envelope';
import { ErrorCode } from '../../src/models/api/error-code';
import type { FopMessage } from '../../src/models/api/session-messages';
import { ChargeType } from '../../src/models/booking/charges/fee-code';
import { ownsPromotion, PERSONAL_VOUCHERS } from '../data/booking/promotions';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Context, Manager } from '../frame/operations';
import { heldBy, keep, momentOf } from './booking/booking-file';
import { totalOf } from './booking/payment/ledger';
import { corporateAssociations } from './customer/corporate-associations';
import { customerRecords } from './customer/customer-records';
import { accountOf, customerOf } from './customer/logged-in';
import { points } from './customer/points';
import { usernameChanges } from './customer/username-changes';

/**
 * When two of these parts have a handler of the same name, the later one replaces the earlier
 * without a word, and those written out below replace both. Names must therefore differ across the
 * parts.
 */
export const customerManager = {
  ...customerRecords,
  ...usernameChanges,
  ...corporateAssociations,
  ...points,

  /** Takes the customer's voucher off the price of the booking that the session holds. */
  ApplyCustomerPromotion: ({ PromotionId }: ApplyCustomerPromotionBody, context: Context) => {
    const { operator, session } = context;
    // Undefined for an unknown promotion, which is then refused like a voucher that belongs to
    // somebody else.
    const voucher = PERSONAL_VOUCHERS[PromotionId];
    const { file, quotedIn } = heldBy(session);
    if (!voucher || !ownsPromotion(customerOf(context), PromotionId))
      throw new BackEndFailure(ErrorCode.UnauthorizedPromotionUse);
    // The discount below carries the promotion's id as its code, and that is how a second use of
    // the voucher is noticed.
    if (file.charges.some(({ code }) => code === PromotionId))
      throw new BackEndFailure(ErrorCode.PromotionAlreadyApplied);
    // The voucher needs a price in euros, a booking on which nothing has been paid, and a total
    // that reaches its minimum. With a minimum of 50, a total of 50 is accepted and 49.99 is
    // refused.
    if (quotedIn !== 'EUR' || file.payments.length > 0 || totalOf(file, 'EUR') < voucher.from)
      throw new BackEndFailure(ErrorCode.PromotionNotAuthorizedForCurrentBooking);
    // The discount is put on the first ride of the first trip, so the booking must have at least
    // one trip.
    const discount = {
      code: PromotionId,
      type: ChargeType.Discount,
      amount: voucher.amount,
      currency: quotedIn,
      passenger: 0,
      ride: file.trips[0].rides[0],
      created: momentOf(operator, file),
    };
    // The session gets a new file with a new list of charges, and the old objects stay as they
    // were.
    keep(session, { file: { ...file, charges: [...file.charges, discount] } });
  },

  /** The request log has what was tracked. */
  TrackingCustomerPromotion: (_: TrackingCustomerPromotionBody, context: Context) => {
    // Called just for its check: a guest gets an error here.
    customerOf(context);
  },

  /** The session goes on under a new token. */
  RetrieveCustomerPromotion: (_: ApiEnvelope, context: Context): ApiAnswer => {
    // The check comes before the renewal, so a guest's session keeps its token.
    customerOf(context);
    return { Signature: context.operator.sessions.renew(context.session) };
  },

  /** The request log has what was tracked. */
  TrackingUpgrade: (_: TrackingUpgradeBody) => {
    // Guests follow the links in mails too.
  },

  RetrieveFop: (_: ApiEnvelope, context: Context): RetrieveFopAnswer => ({ FopList: customerOf(context).FopList }),

  // Adds, replaces or deletes one entry, according to OperationType. A refusal is told by
  // AcquiredRequest and leaves the list alone.
  UpsertFop: ({ FopId: id, ...body }: UpsertFopBody, context: Context): CustomerWriteAnswer => {
    const customer = customerOf(context);
    // Number(null) would be 0, so a missing id is kept apart as undefined.
    const asked = id === null ? undefined : Number(id);
    const saved = customer.FopList ?? [];
    const others = saved.filter(({ FopId }) => FopId !== asked);
    // New ids start at 5001. With 5001 and 5003 saved, the next one is 5004.
    const FopId =
      body.OperationType === FopOperation.ADD ? Math.max(5000, ...saved.map((fop) => fop.FopId)) + 1 : asked;
    // When taking out the id hasn't made the list shorter, there is no such entry to change or
    // delete.
    if (FopId === undefined || (body.OperationType !== FopOperation.ADD && others.length === saved.length))
      return { AcquiredRequest: false };
    // Of the account number just the last four characters are kept, behind twelve asterisks. The
    // entry 5001 gets the AccountNumberId 85001.
    const fop: FopMessage = {
      FopId,
      PaymentMethodeCode: body.PaymentMethodCode,
      PaymentMethodeType: 'ExternalAccount',
      AccountNumber: `************${body.AccountNumber.slice(-4)}`,
      AccountNumberId: 80_000 + FopId,
      AccountName: body.AccountName,
      Expiration: body.Expiration,
    };
    // An entry that was changed moves to the end of the list.
    customer.FopList = body.OperationType === FopOperation.DELETE ? others : [...others, fop];
    return { AcquiredRequest: true };
  },

  // The lists come back exactly as they were sent

  GetCustomerContacts: (_: ApiEnvelope, context: Context): GetCustomerContactsAnswer => ({
    Contacts: [...accountOf(context).file.contacts],
  }),

  // Replaces the whole list: a contact that isn't sent again is gone.
  UpsertCustomerContacts: ({ Contacts }: UpsertCustomerContactsBody, context: Context): CustomerWriteAnswer => {
    accountOf(context).file.contacts = Contacts;
    return { AcquiredRequest: true };
  },

  RetrieveInvoiceProfile: (_: ApiEnvelope, context: Context): RetrieveInvoiceProfileAnswer => ({
    InvoiceProfile: [...accountOf(context).file.invoiceProfiles],
  }),

  // Here too the list sent takes the place of the saved one, without merging.
  UpsertInvoiceProfile: ({ InvoiceProfile }: UpsertInvoiceProfileBody, context: Context): CustomerWriteAnswer => {
    accountOf(context).file.invoiceProfiles = InvoiceProfile;
    return { AcquiredRequest: true };
  },
} satisfies Manager;
