import type { BookingSum } from '../../../../src/models/api/booking-records';
import { ChargeType } from '../../../../src/models/booking/charges/fee-code';
import {
  BookingPaymentStatus,
  PaymentAccountType,
  PaymentCode,
} from '../../../../src/models/booking/payment/payment-enums';
import type { MeansOfPayment } from '../../../data/booking/prices';
import type { BookedTrip, BookingFile, Charge, HeldBooking, Passenger, Payment } from '../booking-file';

/** What a booking costs and what was paid, in whole numbers and for each means of payment on its own. */

const CURRENCIES: readonly MeansOfPayment[] = ['EUR', 'LYP', 'CRN'];
const DISCOUNTS = [ChargeType.Discount, ChargeType.PromotionDiscount];
/** The order in which payments are given back. What is missing here never is. */
const REFUND_ORDER = [
  PaymentCode.CashAndPoints,
  PaymentCode.Visa3ds,
  PaymentCode.Visa,
  PaymentCode.Mastercard3ds,
  PaymentCode.Mastercard,
  PaymentCode.AmericanExpress,
  PaymentCode.Paypal,
  PaymentCode.CreditShell,
  PaymentCode.CreditFile,
];

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0);

/** Amounts as the app gets them. */
export const toWire = (amount: number, currency: MeansOfPayment): number =>
  currency === 'EUR' ? amount / 100 : amount;

export const toCents = (euro: number): number => Math.round(euro * 100);

export const fareOf = ({ fare }: BookedTrip, { type }: Passenger): number =>
  fare.prices.find((price) => price.type === type)?.price ?? 0;

export const fareTotalOf = (trip: BookedTrip, passengers: readonly Passenger[]): number =>
  sum(passengers.map((passenger) => fareOf(trip, passenger)));

/** Discounts are written down as positive amounts. */
const owedFor = ({ type, amount }: Charge) => (DISCOUNTS.includes(type) ? -amount : amount);

export function totalOf({ trips, passengers, charges, lock }: BookingFile, currency: MeansOfPayment): number {
  const fares = trips.filter(({ fare }) => fare.basis.kind.currency === currency);
  const others = charges.filter((charge) => charge.currency === currency);
  return (
    sum(fares.map((trip) => fareTotalOf(trip, passengers))) +
    sum(others.map(owedFor)) +
    (currency === 'EUR' ? (lock?.price ?? 0) : 0)
  );
}

const counts = ({ status }: Payment) => status !== BookingPaymentStatus.Declined;

const paidOf = ({ payments }: BookingFile, currency: MeansOfPayment): number =>
  sum(payments.filter((payment) => payment.currency === currency && counts(payment)).map(({ amount }) => amount));

/** Below 0 when the operator owes the traveller. */
export const balanceOf = (file: BookingFile, currency: MeansOfPayment): number =>
  totalOf(file, currency) - paidOf(file, currency);

/** A price lock is bought alone; the ticket is paid when the traveller comes back. */
const buysLock = ({ file, ticket }: HeldBooking) => file.lock !== null && ticket === null;

/** What the session still has to pay, or to give back when below 0. */
export function dueOf(held: HeldBooking): number {
  const { file, quotedIn } = held;
  return buysLock(held) && file.lock ? file.lock.price - paidOf(file, 'EUR') : balanceOf(file, quotedIn);
}

export const isBalanced = (held: HeldBooking): boolean =>
  buysLock(held) ? dueOf(held) === 0 : CURRENCIES.every((currency) => balanceOf(held.file, currency) === 0);

/** How much of a payment can still be given back. */
export const refundableOf = ({ payments }: BookingFile, { id, amount }: Payment): number =>
  amount + sum(payments.filter(({ parentId }) => parentId === id).map((refund) => refund.amount));

/** The payments that can be given back, first those that are refunded first. */
export const findRefundable = (file: BookingFile): Payment[] =>
  file.payments
    .filter((payment) => payment.amount > 0 && counts(payment) && REFUND_ORDER.includes(payment.code))
    .filter((payment) => refundableOf(file, payment) > 0)
    .sort((a, b) => REFUND_ORDER.indexOf(a.code) - REFUND_ORDER.indexOf(b.code));

export function addPayment(file: BookingFile, payment: Omit<Payment, 'id'>): BookingFile {
  const id = Math.max(1000, ...file.payments.map((other) => other.id)) + 1;
  return { ...file, payments: [...file.payments, { ...payment, id }] };
}

/** Gives back as much as is left of the payment, up to the amount. */
function giveBack(file: BookingFile, payment: Payment, owed: number, code = payment.code): BookingFile {
  const amount = Math.min(owed, refundableOf(file, payment));
  if (amount <= 0) return file;
  const { currency, account } = payment;
  const status = BookingPaymentStatus.Pending;
  return addPayment(file, {
    parentId: payment.id,
    code,
    amount: -amount,
    currency,
    status,
    account,
    accountType: PaymentAccountType.Unmapped,
  });
}

/**
 * What happens by itself when a booking has become cheaper: points and coupons go back to where they came from,
 * and what is left of a voucher is lost, since vouchers are never paid out.
 */
export function settle(file: BookingFile): BookingFile {
  const inKind = file.payments.filter(({ currency, amount }) => currency !== 'EUR' && amount > 0);
  const returned = inKind.reduce(
    (result, payment) => giveBack(result, payment, -balanceOf(result, payment.currency)),
    file,
  );
  const payable = sum(findRefundable(returned).map((payment) => refundableOf(returned, payment)));
  return file.payments
    .filter(({ code, amount }) => code === PaymentCode.Voucher && amount > 0)
    .reduce(
      (result, voucher) => giveBack(result, voucher, -balanceOf(result, 'EUR') - payable, PaymentCode.Voucher_ADJ),
      returned,
    );
}

export function summarize(held: HeldBooking): BookingSum {
  const { file, quotedIn } = held;
  const { lock } = file;
  const points = totalOf(file, 'LYP');
  return {
    BalanceDue: toWire(balanceOf(file, quotedIn), quotedIn),
    TotalCost: toWire(totalOf(file, quotedIn), quotedIn),
    ...(lock && { TotalDepositAmount: toWire(Math.min(lock.price, paidOf(file, 'EUR')), 'EUR') }),
    ...(points > 0 && { TotalLoyaltyPoints: points }),
  };
}
