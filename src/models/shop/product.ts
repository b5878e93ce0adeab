/** What the product shop sells: a pack of trips between two cities, as the back end offers it. */
export interface Product {
  ProductID: string;
  ProductName: string;
  ProductDescription: string;
  /** The names are Italian. */
  ProductAttributes: { Name: string; Value: string }[];
  BlackDays: { Code: string; Name: string; StartDate: string; EndDate: string }[];
  /** One for each price; a product that was chosen has exactly one. */
  ProductItem: ProductItem[];
  /** Added by the app: sold by the business shop. */
  internal__isBusiness?: boolean;
}

export interface ProductItem {
  ProductItemID: string;
  /** In euro. */
  Price: number;
  LoyaltyPoints: number | null;
  Vat: number;
  ItemAttribute: { DepartureCity: string; ArrivalCity: string; Class: string; FareBasis: string };
  Promotion: ProductPromotion | null;
}

export interface ProductPromotion {
  PromotionID: string;
  PromotionName: string;
  PromotionDescription: string;
  StartDate: string;
  EndDate: string;
  PromotionPrice: number;
  PromotionVAT: number;
}
