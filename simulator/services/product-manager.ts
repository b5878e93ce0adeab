import type {
  AvailableAmountAnswer,
  GetAccountByReferenceBody,
  RetrieveVoucherAmountBody,
} from '../../src/models/api/product-messages';
import { PaymentCode } from '../../src/models/booking/payment/payment-enums';
import type { Context, Manager } from '../frame/operations';
import { toWire } from './booking/payment/ledger';
import { availableIn } from './booking/payment/funds';

const balanceOf = (code: PaymentCode, account: string, { operator }: Context): AvailableAmountAnswer => ({
  AvailableAmount: toWire(availableIn(operator, { code, account }), 'EUR'),
});

export const productManager = {
  RetrieveVoucherAmount: ({ VoucherReference }: RetrieveVoucherAmountBody, context: Context) =>
    balanceOf(PaymentCode.Voucher, VoucherReference, context),

  GetAccountByReference: ({ AccountReference }: GetAccountByReferenceBody, context: Context) =>
    balanceOf(PaymentCode.CreditFile, AccountReference, context),
} satisfies Manager;
