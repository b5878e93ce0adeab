import type { LoyaltyTransaction } from '../../../../src/models/api/customer-messages';
import { PaymentCode } from '../../../../src/models/booking/payment/payment-enums';
import { LoyaltyTransactionType } from '../../../../src/models/loyalty/loyalty-transaction-type';
import { CREDIT_FILES, SPECIAL_CARDS, VOUCHERS } from '../../../data/booking/payment-means';
import { wireDate } from '../../../frame/clock';
import type { Operator } from '../../../frame/operator';
import { Slot } from '../../../frame/state';
import type { BookingFile, Payment } from '../booking-file';
import { findCarnet } from '../../shop/carnet-store';
import { ticketStore } from '../ticket/ticket-store';
import { toCents } from './ledger';

/** What stands behind the payments: wallets, loyalty points, vouchers and credit files. */

/** What is left of vouchers and credit files, in cents. */
const credits = new Slot(() => new Map(Object.entries({ ...VOUCHERS, ...CREDIT_FILES })));

/** Vouchers and credit files that are spent are known as well. */
export const isCreditKnown = ({ state }: Operator, account: string): boolean =>
  state.of(credits).has(account.toUpperCase());

const findCustomer = ({ accounts }: Operator, customerId: string) =>
  accounts.find(({ agent }) => agent?.CustomerId === customerId);

const paymentsBy = ({ payments }: BookingFile, carnet: string) =>
  payments.filter(({ code, account }) => code === PaymentCode.Carnet && account === carnet);

/** The tickets that a travel pack has paid. */
export const findPaidBy = (tickets: ReadonlyMap<string, BookingFile>, carnet: string): BookingFile[] =>
  [...tickets.values()].filter((ticket) => paymentsBy(ticket, carnet).length > 0);

/** What is left of a travel pack; nobody counts those that the operator does not know. */
export function countCoupons(operator: Operator, carnet: string): number | undefined {
  const pack = findCarnet(operator, carnet);
  return findPaidBy(operator.state.of(ticketStore), carnet)
    .flatMap((ticket) => paymentsBy(ticket, carnet))
    .reduce<number | undefined>((left, { amount }) => (left === undefined ? left : left - amount), pack?.coupons);
}

type Source = Pick<Payment, 'code' | 'account'> & { readonly accountType?: Payment['accountType'] };

/** What the account can pay: cents, or points where points pay. Cards have no limit. */
export function availableIn(operator: Operator, { code, account }: Source): number {
  switch (code) {
    case PaymentCode.CreditShell:
      return toCents(findCustomer(operator, account)?.agent?.CreditShell ?? 0);
    case PaymentCode.LoyaltyPoints:
    case PaymentCode.CashAndPoints:
      return findCustomer(operator, account)?.agent?.LoyaltyPoints ?? 0;
    case PaymentCode.CreditFile:
    case PaymentCode.Voucher:
      return operator.state.of(credits).get(account.toUpperCase()) ?? 0;
    case PaymentCode.Carnet:
      return countCoupons(operator, account) ?? Infinity;
    default:
      return account === SPECIAL_CARDS.failsLater ? 0 : Infinity;
  }
}

/** Cents or points that the payment takes from its account, or puts into it. */
const drawnBy = ({ amount, points }: Pick<Payment, 'amount' | 'points'>) => points ?? amount;

export const isCovered = (operator: Operator, payment: Payment): boolean =>
  drawnBy(payment) <= availableIn(operator, payment);

/** Points that were spent, or came back. */
const toMovement = (points: number, RewardProduct: string, { clock }: Operator): LoyaltyTransaction => ({
  TransactionDate: wireDate(clock.now().getTime()),
  TransactionType: points < 0 ? LoyaltyTransactionType.Credit : LoyaltyTransactionType.Debit,
  Points: Math.abs(points),
  QualifyingPoints: 0,
  RewardProduct,
});

/** Moves the money. */
export function capture(
  operator: Operator,
  payment: Pick<Payment, 'code' | 'account' | 'amount' | 'points'>,
  reward = 'Biglietto premio',
): void {
  const { code, account, amount } = payment;
  const holder = findCustomer(operator, account);
  const customer = holder?.agent;
  if (code === PaymentCode.CreditShell && customer)
    customer.CreditShell = (toCents(customer.CreditShell) - amount) / 100;
  if ((code === PaymentCode.LoyaltyPoints || code === PaymentCode.CashAndPoints) && customer) {
    customer.LoyaltyPoints -= drawnBy(payment);
    holder.file.movements = [toMovement(drawnBy(payment), reward, operator), ...holder.file.movements];
    if (customer.LoyaltyInfo) customer.LoyaltyInfo.AvailableLoyaltyPoints = customer.LoyaltyPoints;
  }
  const file = operator.state.of(credits);
  const key = account.toUpperCase();
  if (code === PaymentCode.Voucher) file.set(key, 0);
  if (code === PaymentCode.CreditFile) file.set(key, (file.get(key) ?? 0) - amount);
}
