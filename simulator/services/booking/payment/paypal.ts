import { randomUUID } from 'node:crypto';
import { AppGlobals } from '../../../../src/config/app-globals';
import type {
  PayPalPayment,
  StartPayPalTransactionAnswer,
  StartPayPalTransactionBody,
} from '../../../../src/models/api/booking-messages';
import { ErrorCode } from '../../../../src/models/api/error-code';
import { BackEndFailure } from '../../../frame/back-end-failure';
import type { Context } from '../../../frame/operations';
import { Slot } from '../../../frame/state';
import { isReturnAddress, refusePayment } from './payments';

export interface PayPalTransaction {
  readonly successUrl: string;
  readonly failUrl: string;
  /** In cents. */
  readonly amount: number;
  readonly keepsAgreement: boolean;
  readonly payerId: string;
  isApproved: boolean;
}

export const payPalTransactions = new Slot(() => new Map<string, PayPalTransaction>());

export const PAYPAL_PATH = '/paypal/checkout';

export function openTransaction(
  { operator, origin }: Context,
  {
    SuccessURL,
    FailURL,
    EnableBillingAgreement,
  }: Pick<StartPayPalTransactionBody, 'SuccessURL' | 'FailURL' | 'EnableBillingAgreement'>,
  amount: number,
): StartPayPalTransactionAnswer {
  const { PAYPAL_SUCCESS_URL, PAYPAL_FAIL_URL } = AppGlobals.URL;
  if (!isReturnAddress(SuccessURL, [PAYPAL_SUCCESS_URL]) || !isReturnAddress(FailURL, [PAYPAL_FAIL_URL]))
    throw refusePayment('PayPal needs addresses to return to');
  const Token = `EC-${randomUUID()}`;
  operator.state.of(payPalTransactions).set(Token, {
    successUrl: SuccessURL,
    failUrl: FailURL,
    amount,
    keepsAgreement: EnableBillingAgreement,
    payerId: randomUUID().slice(0, 13).toUpperCase(),
    isApproved: false,
  });
  return { ExpressCheckoutUrl: `${origin}${PAYPAL_PATH}?token=${Token}`, Token };
}

/** The payer who has agreed to this amount; each agreement counts once. */
export function takeApproval({ operator, session }: Context, { Token }: PayPalPayment, amount: number): string {
  const open = operator.state.of(payPalTransactions);
  const transaction = open.get(Token ?? '');
  if (!transaction?.isApproved || transaction.amount !== amount) throw refusePayment('PayPal has not agreed');
  open.delete(Token ?? '');
  const { agent } = session.account;
  if (transaction.keepsAgreement && agent) agent.BillingAgreementID = `B-${transaction.payerId}`;
  return transaction.payerId;
}

/** The lasting agreement of a customer, which needs no visit to PayPal. */
export function findAgreement({ session }: Context, { BillingAgreementID }: PayPalPayment): string {
  const { agent } = session.account;
  if (!BillingAgreementID || agent?.BillingAgreementID !== BillingAgreementID)
    throw new BackEndFailure(ErrorCode.PayPalAgreementIDCanceled);
  return BillingAgreementID;
}
