import { ErrorCode } from '../../src/models/api/error-code';
import type {
  AvailableAmountAnswer,
  GetAccountByReferenceBody,
  RetrieveVoucherAmountBody,
} from '../../src/models/api/product-messages';
import { PaymentCode } from '../../src/models/booking/payment/payment-enums';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Context, Manager } from '../frame/operations';
import { toWire } from './booking/payment/ledger';
import { availableIn, isCreditKnown } from './booking/payment/funds';

function balanceOf(code: PaymentCode, account: string, { operator }: Context): AvailableAmountAnswer {
  if (!isCreditKnown(operator, account)) throw new BackEndFailure(ErrorCode.DataNotRecognized);
  return { AvailableAmount: toWire(availableIn(operator, { code, account }), 'EUR') };
}

export const productManager = {
  RetrieveVoucherAmount: ({ VoucherReference }: RetrieveVoucherAmountBody, context: Context) =>
    balanceOf(PaymentCode.Voucher, VoucherReference, context),

  GetAccountByReference: ({ AccountReference }: GetAccountByReferenceBody, context: Context) =>
    balanceOf(PaymentCode.CreditFile, AccountReference, context),
} satisfies Manager;
