import type { Fare } from '~/models/api/booking-records';
import type { ProductClassNode } from '~/models/api/content-records-messages';
import type { PaxType } from '~/models/booking/passengers/pax-type';
import { ProductCatalogue } from './product-catalogue';
import type { CatalogueProduct, ProductClass } from './product-catalogue';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { CommonHelper } from '~/models/common/common-helper';
import type { FareInfo } from '~/models/reference/content/fare-grid';
import { FareBasisFlag } from './fare-basis-flag';
import type { FareGridLookup } from './fare-filters';
import { findPaxFare } from './pax-fare';

/** Offers the fares of a chosen train, class by class. */

export interface UpsellFareView {
  /** The back end's own record. */
  readonly pristine: Fare;
  readonly fareSellKey: string;
  readonly productClass: ProductClass;
  readonly fareInfoVyx: FareInfo;
  /** The type of passenger whose prices are shown. */
  readonly paxType: PaxType;
  readonly amountByPaxType: number;
  readonly amountByPaxTypeFull: number;
  /** For everybody who travels. */
  readonly amountByJourney: number;
  /** What this fare adds to the price at which the train was shown. */
  readonly deltaByPaxType: number;
  readonly deltaByTot: number;
}

export interface ProductUpsell {
  readonly product: {
    readonly productData: CatalogueProduct;
    /** The operator's texts about the class. */
    readonly productInfoVyx: ProductClassNode | undefined;
    readonly suggestedFare: UpsellFareView;
  };
  readonly fares: readonly UpsellFareView[];
}

export interface UpsellGridLookup extends FareGridLookup {
  getProductInfoByCode(code: string): ProductClassNode | undefined;
}

/** From the lowest class to the highest, each with its fares from the cheapest; a ticket's own fare comes first in its class. */
export function upsellFaresByProduct(
  { fareElected, faresFiltered = [], paxTypeExposed }: JourneyView,
  ticketFare: Fare | null,
  fareGrid: UpsellGridLookup,
): ProductUpsell[] {
  const shownPrice = findPaxFare(fareElected, paxTypeExposed)?.DiscountedPaxFarePrice ?? 0;
  const views = faresFiltered
    .map((fare) => createUpsellView(fare, paxTypeExposed, shownPrice, fareGrid))
    .filter((view) => view !== null)
    .filter((view) => view.amountByJourney >= shownPrice || isHiddenAsPrice(view))
    .sort((a, b) => a.deltaByPaxType - b.deltaByPaxType);

  const onSale = ProductCatalogue.filter(({ key }) => views.some(({ productClass }) => productClass === key));
  const products = onSale.map((productData): ProductUpsell => {
    const ofClass = views.filter(({ productClass }) => productClass === productData.key);
    const fares = CommonHelper.SplitArrays(ofClass, ({ pristine }) => isSameFare(pristine, ticketFare)).flat();
    const productInfoVyx = fareGrid.getProductInfoByCode(productData.key);
    return { product: { productData, productInfoVyx, suggestedFare: getProductUpsellFare(fares) }, fares };
  });
  return sortProductsBySequence(products);
}

const isSameFare = (fare: Fare, ticketFare: Fare | null) =>
  fare.ProductClass === ticketFare?.ProductClass && fare.FareBasisCode === ticketFare.FareBasisCode;

export const sortProductsBySequence = (products: readonly ProductUpsell[]): ProductUpsell[] =>
  products.toSorted((a, b) => a.product.productData.sequence - b.product.productData.sequence);

export function createUpsellView(
  pristine: Fare,
  paxType: PaxType,
  shownPrice: number,
  fareGrid: FareGridLookup,
): UpsellFareView | null {
  const fareInfoVyx = fareGrid.getFareInfoByFareBasisCode(pristine.FareBasisCode);
  const paxFare = findPaxFare(pristine, paxType);
  if (!fareInfoVyx || !paxFare) return null;
  return {
    pristine,
    fareSellKey: pristine.FareSellKey,
    productClass: pristine.ProductClass,
    fareInfoVyx,
    paxType,
    amountByPaxType: paxFare.DiscountedPaxFarePrice,
    amountByPaxTypeFull: paxFare.FullPaxFarePrice,
    amountByJourney: pristine.DiscountedFarePrice,
    deltaByPaxType: CommonHelper.RoundFloats(paxFare.DiscountedPaxFarePrice - shownPrice),
    deltaByTot: CommonHelper.RoundFloats(pristine.DiscountedFarePrice - shownPrice),
  };
}

/** The first fare that is no cheaper than the price shown. */
export const getProductUpsellFare = (fares: readonly UpsellFareView[]): UpsellFareView =>
  fares.find(({ deltaByPaxType }) => deltaByPaxType >= 0) ?? fares[0];

const isHiddenAsPrice = ({ fareInfoVyx }: UpsellFareView) =>
  fareInfoVyx.fareBasis[FareBasisFlag.HideBestFare]?.toUpperCase() === 'Y';
