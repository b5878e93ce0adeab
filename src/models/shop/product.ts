/** The names of a product's attributes, as the back end writes them. */
export enum ProductAttributeName {
  ProductName = 'Ambiente',
  ProductClass = 'ProductClass',
  CouponsTotal = 'Numero di coupon',
  DaysOfValidity = 'Validità',
  MonoDirectional = 'Validità monodirezionale',
  FareType = 'Fare Type',
  ValidityDayMon = 'Giorni di validità - Lunedì',
  ValidityDayTue = 'Giorni di validità - Martedì',
  ValidityDayWed = 'Giorni di validità - Mercoledì',
  ValidityDayThu = 'Giorni di validità - Giovedì',
  ValidityDayFri = 'Giorni di validità - Venerdì',
  ValidityDaySat = 'Giorni di validità - Sabato',
  ValidityDaySun = 'Giorni di validità - Domenica',
  CityDeparture = 'Città Origine',
  CityDestination = 'Città Destinazione',
  FareBasis = 'Farebasis',
}

export interface ProductAttribute {
  Name: string;
  Value: string;
}

/** What the product shop sells: a pack of trips between two cities, as the back end offers it. */
export interface Product {
  ProductID: string;
  ProductName: string;
  ProductDescription: string;
  ProductAttributes: ProductAttribute[];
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
