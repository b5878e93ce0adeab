import type { ApiAnswer } from '~/models/api/envelope';
import type { Product } from './product';

export enum AssetProductType {
  /** Bought in euro. */
  Carnet = 0,
  /** Bought with loyalty points. */
  CarnetLoyalty = 1,
}

/** The traveller's part of the request for products. */
export interface ProductsSearch {
  readonly ProductType: AssetProductType;
  /** City names. */
  readonly DepartureCity: string;
  readonly ArrivalCity: string;
}

export interface ProductsAvailabilityAnswer extends ApiAnswer {
  Product: Product[];
}
