import type { Currency } from '~/models/common/currency';
import type { FieldsOf } from '~/models/common/base-model';
import type { AssetSearchRequest } from '~/models/shop/asset-search-request';
import type { InvoiceRequest } from '~/models/shop/invoice-request';
import type { ProductAttribute } from '~/models/shop/product';
import type { AssetProductType, ProductsAvailabilityAnswer, ProductsSearch } from '~/models/shop/products-search';
import type {
  DeviceFields,
  PaymentNode,
  StartPayPalTransactionAnswer,
  StartPayPalTransactionBody,
  ThreeDSecureAuthRes,
} from './booking-messages';
import type { BackEndDate, CarnetBooking } from './booking-records';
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

interface OrderContact extends DeviceFields {
  BookingContactPhone: string;
  BookingContactEmailAddress: string;
}

export type ProductPayPalStart = Omit<StartPayPalTransactionBody, 'Signature' | 'SourceSystem' | 'Amount'>;

export interface CreateProductOrderBody extends ApiEnvelope, OrderContact {
  Payment: PaymentNode;
  /** Null for a guest and for a business without an account. */
  BuyerID: string | number | null;
  HolderID: string | number | null;
  /** Only of a guest. */
  Email?: string;
  Firstname?: string;
  Lastname?: string;
  /** Only of a business without an account. */
  PartitaIVA?: string;
  LegalName?: string;
  /** The item's id, not the product's. */
  ProductID: string;
  Price: number;
  PromotionID?: string;
  ProductType: AssetProductType;
  /** Asks PayPal for consent. */
  StartPayPalPayment?: ProductPayPalStart;
}

export interface CreateProductOrderAnswer extends ApiAnswer {
  OrderID?: string | number | null;
  AckRequest?: boolean | number | string | null;
  /** The card's issuer wants to ask the traveller; the order is paid when it is finalised. */
  ThreeDSecureAuthRes?: ThreeDSecureAuthRes | null;
  /** Left out when PayPal needs no consent. */
  StartPaypalPaymentResponse?: Pick<StartPayPalTransactionAnswer, 'ExpressCheckoutUrl' | 'Token'> | null;
}

export interface FinalizeProductOrderPaymentBody extends ApiEnvelope, OrderContact {
  OrderID: string | number;
  Payment: PaymentNode;
}

export type FinalizeProductOrderPaymentAnswer = Pick<CreateProductOrderAnswer, 'OrderID' | 'AckRequest' | 'Signature'>;

export interface RetrieveBookingDetailsFromAssetBody extends ApiEnvelope {
  AssetId: string;
  /** Of the holder. */
  Email?: string;
  /** Only in the corporate edition. */
  PartitaIva?: string | number;
}

export interface RetrieveBookingDetailsFromAssetAnswer extends ApiAnswer {
  Bookings?: CarnetBooking[] | null;
}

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

/** For one pack of trips, or all of a holder. */
export interface RetrieveProductAssetsBody extends ApiEnvelope, FieldsOf<AssetSearchRequest> {}

export interface RetrieveProductAssetsAnswer extends ApiAnswer {
  Assets?: ProductAsset[] | null;
}

/** A pack of trips that somebody has bought. */
export interface ProductAsset {
  AssetID: string;
  /** An `AssetStatus`, sometimes as text. */
  Status: number | string;
  ProductReference: string;
  ProductName: string;
  Price: number;
  StartValidityDate: BackEndDate;
  EndValidityDate: BackEndDate;
  AvailableCoupons?: number;
  ProductAttributes: ProductAttribute[];
  /** Ranges in which it cannot be used. */
  BlackDays?: { StartDate: BackEndDate; EndDate: BackEndDate }[] | null;
  CustomerHolderID: string;
  CustomerHolderName: string;
  CustomerHolderSurname: string;
  EmailHolderID: string;
  /** Only when a business holds it. */
  PartnerHolderID?: string | null;
  PartnerHolderName?: string | null;
  /** The trips that were booked with it. */
  Booking?: CarnetBooking[] | null;
}
