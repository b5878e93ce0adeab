import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { PaymentRequestNode } from '~/models/booking/payment/payment-request-node';
import type { Product } from './product';

/** The first passenger of the shop's cart, who will hold the pack. */
export interface ProductBuyer {
  readonly name: string;
  readonly surname: string;
  readonly email: string;
  readonly phone?: string;
  /** Only of a business. */
  readonly partitaIva?: string;
  readonly legalName?: string;
}

/** What is bought in the shop, by whom and how it is paid. */
export interface ProductOrder {
  readonly identity: BookingIdentity;
  /** With the one item that was chosen. */
  readonly product: Product;
  readonly pax: ProductBuyer;
  /** Composed by `composeForProductCreateOrder`. */
  readonly payment: PaymentRequestNode;
}

export interface ProductOrderFinalize {
  /** Of the answer to the order. */
  readonly orderID: string | number;
  /** Composed by `composeForProductFinalize`. */
  readonly payment: PaymentRequestNode;
  readonly pax: ProductBuyer;
}
