/*
 * Adds payments and refunds to the booking a session holds, without moving any money: they are
 * booked as pending and taken when the booking is finalized. A request is sorted into refund, card
 * or account; each path works out a payment without id or status, and book writes it into the held
 * file. Cards usually take two calls, one that opens the issuer's question and one that brings the
 * answer, with the payment parked in the session's pendingCard in between. What is due and what
 * can be refunded is computed from the held file each time.
 */
import { randomUUID } from 'node:crypto';
import { ENV } from '../../../../src/config/env';
import type {
  CancelInProcessPaymentBody,
  DisplayCashAndPointAnswer,
  DisplayCashAndPointBody,
  ManagePaymentAnswer,
  ManagePaymentBody,
  PaymentNode,
} from '../../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../../src/models/api/error-code';
import {
  BookingPaymentStatus,
  PaymentAccountType,
  PaymentCode,
  PaymentType,
} from '../../../../src/models/booking/payment/payment-enums';
import { CASH_AND_POINTS, isCardNumber, SPECIAL_CARDS } from '../../../data/booking/payment-means';
import type { MeansOfPayment } from '../../../data/booking/prices';
import { BackEndFailure } from '../../../frame/back-end-failure';
import type { Context, Manager } from '../../../frame/operations';
import { toPayment } from '../booking-answer';
import type { HeldBooking, Payment } from '../booking-file';
import { heldBooking, heldBy, keep } from '../booking-file';
import { askIssuer, readAnswer } from './card-issuer';
import { availableIn } from './funds';
import { addPayment, dueOf, findRefundable, refundableOf, summarize, toWire } from './ledger';

/**
 * Returns the failure instead of throwing it, so that callers write throw themselves and
 * TypeScript sees that the path ends there.
 */
export const refusePayment = (reason: string): BackEndFailure =>
  new BackEndFailure(ErrorCode.UnableToAddPaymentToBooking, undefined, reason);

/** Browsers and tests reach the operator under different hosts: only the path tells its own pages. */
export const isReturnAddress = (address: string, known: readonly string[]): boolean =>
  URL.canParse(address) && known.some((page) => new URL(page).pathname === new URL(address).pathname);

/**
 * The id is given when the payment is added to a file, the status by whoever books it.
 */
type NewPayment = Omit<Payment, 'id' | 'status'>;

const { Pending } = BookingPaymentStatus;

/** Where the money comes from, as the app names it. */
function readSource(node: PaymentNode, { session }: Context): Omit<NewPayment, 'amount'> {
  const { PaymentMethodCode: code, PaymentAccountType: accountType, AccountNumber = '' } = node;
  const customerId = session.account.agent?.CustomerId ?? '';
  const own = { accountType: PaymentAccountType.Unmapped, currency: 'EUR' as MeansOfPayment };
  // The currency decides which balance a payment reduces: cash and points counts in euro, loyalty
  // points in LYP and a travel pack in CRN.
  switch (node.PaymentMethodType) {
    case PaymentType.CreditFile:
      // Wallets and credit files arrive as the same payment type; only the account type tells them
      // apart.
      if (accountType !== PaymentAccountType.CreditShell)
        return { ...own, code: PaymentCode.CreditFile, accountType: PaymentAccountType.Pnr, account: AccountNumber };
      if (!customerId || AccountNumber !== customerId) throw refusePayment('The wallet belongs to somebody else');
      return { ...own, code: PaymentCode.CreditShell, accountType, account: customerId };
    case PaymentType.Voucher:
      return { ...own, code: PaymentCode.Voucher, account: AccountNumber };
    case PaymentType.PrePaid:
      if (code === PaymentCode.CashAndPoints) return { ...own, code, account: customerId };
      if (code === PaymentCode.LoyaltyPoints) return { ...own, code, account: customerId, currency: 'LYP' };
      if (code === PaymentCode.Carnet) {
        const carnet = node.PaymentFields?.find(({ FieldName }) => FieldName === 'ASSETID')?.FieldValue;
        if (carnet) return { ...own, code, account: carnet, currency: 'CRN' };
      }
  }
  // Also reached by a travel pack whose ASSETID field is missing or empty.
  throw refusePayment('An unknown way to pay');
}

/** What the session has drawn from an account already counts, though nothing was taken yet. */
function leftIn({ operator }: Context, { file, ticket }: HeldBooking, source: Omit<NewPayment, 'amount'>): number {
  // Payments on the ticket are skipped because they were captured before and are already missing
  // from the account. With 5000 cents available and 2000 drawn in this session, 3000 are left.
  const drawn = file.payments.filter(
    (payment) =>
      payment.code === source.code && payment.account === source.account && !ticket?.payments.includes(payment),
  );
  return drawn.reduce((left, payment) => left - (payment.points ?? payment.amount), availableIn(operator, source));
}

function payFromAccount(node: PaymentNode, held: HeldBooking, context: Context): NewPayment {
  const source = readSource(node, context);
  const due = dueOf(held);
  const left = leftIn(context, held, source);
  if (source.currency !== held.quotedIn) throw refusePayment('The booking is paid in another way');
  if (held.file.lock && !held.ticket) throw refusePayment('A price lock is paid by card or PayPal');
  // Points must pay everything that is due. A wallet or voucher may pay a part: with 5000 due and
  // 3000 left, 3000 are booked and 2000 stay due.
  if (source.code === PaymentCode.LoyaltyPoints && left < due) throw refusePayment('Too few points');
  // Here the app's Amount is a number of points, not money.
  if (source.code === PaymentCode.CashAndPoints) return payWithPoints(node.Amount ?? 0, due, left, source);
  if (left <= 0) throw refusePayment('Nothing is left there');
  return { ...source, amount: Math.min(due, left) };
}

function payWithPoints(points: number, due: number, left: number, source: Omit<NewPayment, 'amount'>): NewPayment {
  const amount = points * CASH_AND_POINTS.centsPerPoint;
  if (points < CASH_AND_POINTS.least || points > left || amount > due)
    throw refusePayment('Too many or too few points');
  // Both figures are needed: the balance counts amount in cents, while capture takes points from
  // the account.
  return { ...source, amount, points };
}

/** The number of the card, masked for a saved one. */
export function readCard(node: PaymentNode, { operator, session }: Context): string {
  const saved = session.account.agent?.FopList?.find(({ AccountNumberId }) => AccountNumberId === node.AccountNumberId);
  // Takes the first run of digits in the text as milliseconds. Without digits this becomes NaN,
  // and the negated comparison below refuses NaN as well, which a plain "earlier than now" would
  // let through.
  const expires = Number(/-?\d+/.exec(saved?.Expiration ?? node.Expiration ?? '')?.[0]);
  if (!(expires > operator.clock.now().getTime())) throw refusePayment('The card has expired');
  // A saved card needs no verification code, so it returns before those checks.
  if (saved) return saved.AccountNumber;
  const code = node.PaymentFields?.find(({ FieldName }) => FieldName === 'CC::VerificationCode')?.FieldValue ?? '';
  const number = node.AccountNumber ?? '';
  // An AccountNumberId that gets this far matched no saved card, so it is refused even beside a
  // valid number.
  if (node.AccountNumberId || !isCardNumber(number) || !/^\d{3,4}$/.test(code)) throw refusePayment('No valid card');
  if (number === SPECIAL_CARDS.isRefused) throw refusePayment('The bank refuses the card');
  return number;
}

/** Opens the issuer's question to the traveller. */
export function askForConsent(node: PaymentNode, context: Context, card: string, amount: number) {
  // A missing address becomes an empty string, which can't be parsed as a URL and is refused.
  const termUrl = node.ThreeDSecureAuthReq?.TermUrl ?? '';
  if (!isReturnAddress(termUrl, ENV.api.THREEDS_TERM_URL.response))
    throw refusePayment('The card issuer needs an address to return to');
  return askIssuer(context, { termUrl, card, amount });
}

function payByCard(node: PaymentNode, held: HeldBooking, context: Context): ManagePaymentAnswer {
  const { session } = context;
  if (node.ThreeDSecureAcsResponse) {
    const { pendingCard } = held;
    const isAccepted = pendingCard && readAnswer(context.operator, pendingCard.challenge, node.ThreeDSecureAcsResponse);
    // Cleared whether the issuer agreed or not, so an answer works once. The payment is still at
    // hand in pendingCard, read before.
    keep(session, { pendingCard: null });
    if (!isAccepted) throw refusePayment('The card issuer has not agreed');
    // Books the amount that was due when the question was asked, not one worked out anew.
    return book(pendingCard.payment, context);
  }

  const account = readCard(node, context);
  const payment: NewPayment = {
    code: node.PaymentMethodCode ?? PaymentCode.Visa3ds,
    amount: dueOf(held),
    currency: 'EUR',
    accountType: PaymentAccountType.Unmapped,
    account,
  };
  if (held.quotedIn !== 'EUR') throw refusePayment('The booking is not paid in euro');
  // This card skips the issuer and is booked within the first call.
  if (account === SPECIAL_CARDS.paysAtOnce) return book(payment, context);

  const { challenge, page } = askForConsent(node, context, account, payment.amount);
  // The payment waits outside the file, so the summary below still shows the full balance as due.
  const { file } = keep(session, { pendingCard: { challenge, payment } });
  return {
    BookingSum: summarize({ ...held, file }),
    Payment: { ThreeDSecureAuthRes: { ValidationTDSApplicable: true, ValidationTDSPaReq: page } },
  };
}

function book(payment: NewPayment, { session, operator }: Context): ManagePaymentAnswer {
  // Reads the held booking again, because payByCard may have replaced it through keep since its
  // caller read it.
  const held = heldBy(session);
  // Each payment in points gets a new id, which replaces an earlier one; other payments leave it
  // as it is. Finalizing requires this id.
  const loyaltyTransaction = payment.currency === 'LYP' ? randomUUID() : held.loyaltyTransaction;
  const changed = keep(session, { file: addPayment(held.file, { ...payment, status: Pending }), loyaltyTransaction });
  // addPayment appends, so the last payment is the new one.
  return {
    BookingSum: summarize(changed),
    Payment: toPayment(changed.file.payments[changed.file.payments.length - 1], operator),
    LoyaltyTransactionId: loyaltyTransaction,
  };
}

/** Gives a payment back, to where it came from or to the credit that the app names. */
export function refund(
  node: Pick<PaymentNode, 'PaymentID' | 'PaymentAccountType'>,
  held: HeldBooking,
  { session }: Context,
): NewPayment {
  // What is due is negative when the operator owes money, so owed is positive exactly when there
  // is something to return.
  const owed = -dueOf(held);
  const refundable = findRefundable(held.file);
  // Without a payment's id the operator chooses.
  const payment = node.PaymentID > 0 ? refundable.find(({ id }) => id === node.PaymentID) : refundable[0];
  if (owed <= 0 || !payment) throw refusePayment('Nothing is to be given back');
  // Limited by what is left of the payment. With 3000 owed, and 4000 of a payment of 5000 returned
  // before, only 1000 go back and the amount is -1000.
  const amount = -Math.min(owed, refundableOf(held.file, payment));
  // The spread also copies the old id and status, though the type hides them. Callers must set a
  // status, and addPayment replaces the id.
  const returned: NewPayment = { ...payment, parentId: payment.id, amount };
  // Payments with points go back as points to the same account, whatever account type was asked
  // for. The result is negative, so capture adds to the points.
  if (payment.points !== undefined) return { ...returned, points: amount / CASH_AND_POINTS.centsPerPoint };
  // A payment named by its id goes back to its own account. Otherwise the money becomes credit: in
  // the customer's wallet, or in a credit file under the booking's PNR.
  if (node.PaymentID > 0) return returned;
  return node.PaymentAccountType === PaymentAccountType.CreditShell
    ? {
        ...returned,
        code: PaymentCode.CreditShell,
        accountType: PaymentAccountType.CreditShell,
        account: session.account.agent?.CustomerId ?? '',
      }
    : { ...returned, code: PaymentCode.CreditFile, accountType: PaymentAccountType.Pnr, account: held.file.pnr };
}

export const paymentOperations = {
  ManagePayment: ({ Payment }: ManagePaymentBody, context: Context): ManagePaymentAnswer => {
    const held = heldBy(context.session);
    // Must come before the check of what is due, since a refund needs that to be negative.
    if (Payment.PaymentMethodType === PaymentType.Refund) return book(refund(Payment, held, context), context);
    if (dueOf(held) <= 0) throw refusePayment('Nothing is due');
    return Payment.PaymentMethodType === PaymentType.ExternalAccount
      ? payByCard(Payment, held, context)
      : book(payFromAccount(Payment, held, context), context);
  },

  // Once pendingCard is null, a late answer from the issuer is refused.
  CancelInProcessPayment: (_: CancelInProcessPaymentBody, { session }: Context) => {
    // An order of the shop has no booking.
    if (session.state.of(heldBooking)) keep(session, { pendingCard: null });
  },

  DisplayCashAndPoint: (_: DisplayCashAndPointBody, { session }: Context): DisplayCashAndPointAnswer => {
    const held = heldBy(session);
    const { centsPerPoint, least, step } = CASH_AND_POINTS;
    const points = session.account.agent?.LoyaltyPoints ?? 0;
    // Rounded down, so that the points are never worth more than what is due. A negative due gives
    // a negative number here.
    const most = Math.floor(dueOf(held) / centsPerPoint);
    // The smaller of what the customer has and what the price allows must reach the least number
    // of points; with 300 points and room for 500, the 300 decide.
    const isEligible = held.quotedIn === 'EUR' && !held.file.lock && Math.min(points, most) >= least;
    return {
      IsCashAndPointEligible: isEligible,
      CashAndPointEligibleData: isEligible
        ? {
            MinimunThreshold: least,
            MaximumThreshold: most,
            AvailableThreshold: Math.min(points, most),
            ConversionRate: toWire(centsPerPoint, 'EUR'),
            Step: step,
          }
        : null,
    };
  },
} satisfies Manager;
