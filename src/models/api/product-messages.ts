import type { Currency } from '~/models/common/currency';
import type { FieldsOf } from '~/models/common/base-model';
import type { InvoiceRequest } from '~/models/shop/invoice-request';
import type { ProductsAvailabilityAnswer, ProductsSearch } from '~/models/shop/products-search';
import type { ApiAnswer, ApiEnvelope } from './envelope';

/** The messages of the product manager. */

export enum ProductCustomerType {
  Customer = 0,
  Agency = 1,
  Corporate = 2,
  Zolvena = 3,
  /** A business that buys without an account. */
  ZolvenaLight = 4,
}

export interface GetProductsAvailabilityBody extends ApiEnvelope, Partial<ProductsSearch> {
  Buyer: ProductCustomerType;
  Holder: ProductCustomerType;
  /** -1 for a holder who is not known. */
  IDHolder: string | number;
}

export type GetProductsAvailabilityAnswer = ProductsAvailabilityAnswer;

export interface RetrieveVoucherAmountBody extends ApiEnvelope {
  VoucherReference: string;
  CurrencyCode: Currency;
}

export interface GetAccountByReferenceBody extends ApiEnvelope {
  /** The code of the booking that the credit comes from. */
  AccountReference: string;
  CurrencyCode: Currency;
}

export interface AvailableAmountAnswer {
  AvailableAmount: number;
}

export interface RequestInvoiceBody extends ApiEnvelope {
  InvoiceProfile: FieldsOf<InvoiceRequest>;
}

export interface RequestInvoiceAnswer extends ApiAnswer {
  AcquiredRequest: boolean;
}
