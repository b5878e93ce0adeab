import type { FinalizeBookingAnswer, GetBookingAnswer, ManagePaymentAnswer } from '~/models/api/booking-messages';
import type { BookingSum } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import type { Cart } from '~/models/booking/cart/cart';
import { CommonHelper } from '~/models/common/common-helper';

/** The answer of a payment, the booking itself, or no more than the news that a product was paid. */
export type PaidAnswer = ManagePaymentAnswer | GetBookingAnswer | { readonly fake: true };

/** Whether everything is paid. */
export interface BalanceStatus {
  readonly isBalanced: boolean;
  /** Only the lock of the price is bought. */
  readonly isFareLockBalance: boolean;
  readonly balanceDue: number;
  readonly totalDepositAmount: number;
  readonly lastPaymentResp: PaidAnswer | null;
}

const inCents = (amount: number) => CommonHelper.RoundToDecimals(amount, 2);

/** Null when the answer doesn't tell. */
export function readSummary(answer: PaidAnswer | null): BookingSum | null {
  if (!answer || 'fake' in answer) return null;
  if (answer.Booking) return answer.Booking.BookingSum;
  return ('BookingSum' in answer && answer.BookingSum) || null;
}

/** With `skipSummary` everything counts as paid. An answer that doesn't tell is never taken for paid. */
export function judgeBalance(answer: PaidAnswer | null, cart: Cart, skipSummary = false): BalanceStatus {
  const { amountsRecap, isSessionBuyWithFareLock: isFareLockBalance } = cart;
  const status = { isFareLockBalance, totalDepositAmount: 0, lastPaymentResp: answer };
  if (skipSummary) return { ...status, isBalanced: true, balanceDue: 0 };

  const summary = readSummary(answer);
  if (!summary) return { ...status, isBalanced: false, balanceDue: amountsRecap.balanceDue };
  const { BalanceDue, TotalDepositAmount: totalDepositAmount = 0 } = summary;
  const { fareLockTotalCost } = amountsRecap;
  return isFareLockBalance
    ? {
        ...status,
        isBalanced: inCents(totalDepositAmount) === inCents(fareLockTotalCost),
        balanceDue: fareLockTotalCost,
        totalDepositAmount,
      }
    : { ...status, isBalanced: inCents(BalanceDue) === 0, balanceDue: BalanceDue, totalDepositAmount };
}

/** What the next tap pays: of a price that is only locked, no more than the lock. */
export function readDue({ amountsRecap, isSessionBuyWithFareLock }: Cart): number {
  const { balanceDue, fareLockTotalCost, fareLockTotalDeposit } = amountsRecap;
  return inCents(isSessionBuyWithFareLock ? fareLockTotalCost - fareLockTotalDeposit : balanceDue);
}

/** Nothing to pay: the booking can be finished as it is. */
export function isNothingDue({ identity, amountsRecap }: Cart): boolean {
  const isSession =
    (identity.isSessionBuy() && identity.currency === Currency.Euro) || identity.isSessionEditOrCancel();
  return isSession && inCents(amountsRecap.balanceDue) === 0;
}

/** A coupon of a carnet is spent as soon as the booking is finished. */
export function isAuthorized(answer: FinalizeBookingAnswer | null, { identity }: Cart): boolean {
  return (
    !!answer && (identity.isSessionBuyWithCarnet() || answer.BookingSummary?.BookingSum.AuthorizedBalanceDue === 0)
  );
}
