/*
 * Makes a ticket out of the booking that a session holds, and takes or returns the money for it.
 * Both ways of finishing end in finalize: one comes with payments already in the held file, the
 * other first adds a pending PayPal payment or refund. finalize works on two stores, the session's
 * held booking and the operator's tickets, and does its checks before it captures anything. Files
 * are replaced by changed copies, so old and new state can be told apart by object identity.
 */
import type {
  ExternalPaymentFinalizeBookingBody,
  FinalizeBookingAnswer,
  FinalizeBookingBody,
  StartPayPalTransactionAnswer,
  StartPayPalTransactionBody,
} from '../../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../../src/models/api/error-code';
import {
  BookingPaymentStatus,
  PaymentAccountType,
  PaymentCode,
  PaymentType,
} from '../../../../src/models/booking/payment/payment-enums';
import { AncillaryKind } from '../../../../src/models/ticket/ancillary-offers';
import { PERSONAL_VOUCHERS } from '../../../data/booking/promotions';
import { BackEndFailure } from '../../../frame/back-end-failure';
import type { Context, Manager } from '../../../frame/operations';
import type { BookingFile, HeldBooking, Payment } from '../booking-file';
import { heldBy, holdAfresh, heldBooking, keep } from '../booking-file';
import { countNewBenefits, findBenefit, spendBenefits } from '../loyalty-benefits';
import { confirmSeats } from '../seats';
import { nextPnr, ticketStore } from '../ticket/ticket-store';
import { capture, isCovered } from './funds';
import { addPayment, dueOf, isBalanced, summarize, toWire } from './ledger';
import { refund, refusePayment } from './payments';
import { findAgreement, openTransaction, takeApproval } from './paypal';

const { Approved, Declined } = BookingPaymentStatus;

/**
 * Compares by identity, not by id: a payment already on the ticket must stay the same object in
 * the held file, or it would count as new and be captured again. Without a ticket, each payment
 * that isn't declined is new.
 */
const isNewIn =
  ({ ticket }: HeldBooking) =>
  (payment: Payment) =>
    payment.status !== Declined && !ticket?.payments.includes(payment);

/** A train that has left in the meantime can't be sold any more. */
function checkDates({ file, ticket }: HeldBooking, { operator }: Context): void {
  // Trips already on the ticket are left out by their key, so a journey that has begun doesn't
  // block a change to the rest of the booking.
  const sold = file.trips.filter(({ key }) => !ticket?.trips.some((trip) => trip.key === key));
  if (sold.some(({ rides }) => rides[0].departure < operator.clock.now().getTime()))
    throw new BackEndFailure(ErrorCode.DateTimeNotValid);
}

/** The vouchers made for the customer that this booking has used. */
function spendPromotions({ charges }: BookingFile, { session }: Context): void {
  const { agent } = session.account;
  if (!agent) return;
  // A charge made by a promotion carries the promotion's id as its code, which is how the two are
  // matched.
  const isSpent = (id: string) => id in PERSONAL_VOUCHERS && charges.some(({ code }) => code === id);
  agent.AvailablePromotions = agent.AvailablePromotions?.filter(({ PromotionId }) => !isSpent(PromotionId));
}

/**
 * Turns what the session holds into a ticket. Money moves only here: first all payments are authorised, and if
 * one is declined none is taken, so that the traveller may pay in another way.
 */
function finalize(held: HeldBooking, context: Context): FinalizeBookingAnswer {
  const { operator, session } = context;
  // The refusals from here to the ticket check throw before any payment is captured, so the
  // traveller can correct the booking and try again.
  if (held.isFinalized) throw new BackEndFailure(ErrorCode.BookingDuplicate);
  if (!isBalanced(held)) throw new BackEndFailure(ErrorCode.UnableToFinalize, undefined, 'The balance is open');
  if (held.file.passengers.some(({ firstName }) => !firstName))
    throw new BackEndFailure(ErrorCode.UnableToFinalize, undefined, 'The session has only asked for ancillaries');
  checkDates(held, context);
  const tickets = operator.state.of(ticketStore);
  // Each finalized booking puts a new object into the store. If the stored ticket isn't the very
  // one this session started from, it was replaced meanwhile, and going on would overwrite that
  // change.
  if (held.ticket && tickets.get(held.ticket.pnr) !== held.ticket)
    throw new BackEndFailure(ErrorCode.BookingDuplicate, undefined, 'Another session has changed the ticket');
  const file = confirmSeats(operator, held.file);

  const added = file.payments.filter(isNewIn(held));
  // Refunds have negative amounts, so against an account that holds 0 or more they are covered.
  const declined = added.filter((payment) => !isCovered(operator, payment));
  if (declined.length > 0) {
    // Declined payments stay in the file but no longer count as paid. If a card payment of 5000
    // cents is declined, what is due rises from 0 to 5000 and the answer says 50. The other
    // payments keep their status and still count.
    const payments = file.payments.map((payment) =>
      declined.includes(payment) ? { ...payment, status: Declined } : payment,
    );
    const changed = keep(session, { file: { ...file, payments } });
    const AuthorizedBalanceDue = toWire(dueOf(changed), changed.quotedIn);
    return { BookingSummary: { PNR: file.pnr, BookingSum: { ...summarize(changed), AuthorizedBalanceDue } } };
  }

  // The 0 covers a file without charges. With the clock at 1000 and the last charge created at
  // 1000, modified becomes 1001.
  const lastCharge = Math.max(0, ...file.charges.map(({ created }) => created));
  const ticket: BookingFile = {
    ...file,
    pnr: file.pnr || nextPnr(tickets),
    // After all that was charged, so that the next session can tell its own fees from these.
    modified: Math.max(operator.clock.now().getTime(), lastCharge + 1),
    payments: file.payments.map((payment) => (added.includes(payment) ? { ...payment, status: Approved } : payment)),
    lock: file.lock && { ...file.lock, isConfirmed: held.ticket !== null },
  };
  // Only new payments are captured, since those on the old ticket were taken when it was made. A
  // negative amount puts money back into a wallet or credit file.
  for (const payment of added) capture(operator, payment);
  spendPromotions(ticket, context);
  spendBenefits(ticket, held.ticket, context);
  tickets.set(ticket.pnr, ticket);
  // The session goes on holding the finished ticket; isFinalized makes a repeated call fail
  // instead of taking the money twice.
  const finished = holdAfresh(ticket, { ticket, quotedIn: held.quotedIn, isFinalized: true });
  session.state.set(heldBooking, finished);
  return { BookingSummary: { PNR: ticket.pnr, BookingSum: { ...summarize(finished), AuthorizedBalanceDue: 0 } } };
}

export const finalizeOperations = {
  FinalizeBooking: (body: FinalizeBookingBody, context: Context): FinalizeBookingAnswer => {
    const held = heldBy(context.session);
    // Paying in points creates this id, and the app must send it back here. Without such a
    // payment, whatever the body says is accepted.
    if (held.loyaltyTransaction && body.LoyaltyTransactionId !== held.loyaltyTransaction)
      throw new BackEndFailure(ErrorCode.UnableToFinalize, undefined, 'The payment in points is not named');
    // When new lounge benefits would be used and the traveller hasn't chosen one, the body must
    // name the product. If no benefit is found, only a body without a ProductName passes.
    const isToBeNamed = !held.isBenefitChosen && countNewBenefits(AncillaryKind.Lounge, held.file, held.ticket) > 0;
    if (isToBeNamed && body.ProductName !== findBenefit(AncillaryKind.Lounge, context)?.ProductName)
      throw new BackEndFailure(ErrorCode.UnableToChargeBenefit, undefined, 'The benefit is not named');
    return finalize(held, context);
  },

  StartPayPalTransaction: (body: StartPayPalTransactionBody, context: Context): StartPayPalTransactionAnswer => {
    const due = dueOf(heldBy(context.session));
    if (due <= 0) throw refusePayment('Nothing is due');
    return openTransaction(context, body, due);
  },

  /** Pays with PayPal, or gives a PayPal payment back, and finishes the booking at once. */
  ExternalPaymentFinalizeBooking: (
    { Payment }: ExternalPaymentFinalizeBookingBody,
    context: Context,
  ): FinalizeBookingAnswer => {
    const { session } = context;
    const held = heldBy(session);
    // finalize checks this too, but by then the payment would have been added to a finished
    // booking.
    if (held.isFinalized) throw new BackEndFailure(ErrorCode.BookingDuplicate);
    // Pending payments already count as paid, which lets the balance check in finalize pass;
    // finalize then marks them Approved.
    const status = BookingPaymentStatus.Pending;
    if (Payment.PaymentMethodType === PaymentType.Refund) {
      // refund reads the account type under another name than this body uses. The amount it
      // returns is negative; if it covers 2000 of 3000 cents owed, the balance stays open and
      // finalize refuses.
      const returned = refund({ ...Payment, PaymentAccountType: Payment.AccountType ?? -1 }, held, context);
      return finalize(keep(session, { file: addPayment(held.file, { ...returned, status }) }), context);
    }
    const amount = dueOf(held);
    if (amount <= 0) throw refusePayment('Nothing is due');
    // With a token the traveller has just been through a PayPal transaction; without one an
    // existing agreement is looked up.
    const account = Payment.PayPalPayment.Token
      ? takeApproval(context, Payment.PayPalPayment, amount)
      : findAgreement(context, Payment.PayPalPayment);
    const payment = {
      code: PaymentCode.Paypal,
      amount,
      currency: 'EUR' as const,
      status,
      accountType: PaymentAccountType.Unmapped,
      account,
    };
    return finalize(keep(session, { file: addPayment(held.file, payment) }), context);
  },
} satisfies Manager;
