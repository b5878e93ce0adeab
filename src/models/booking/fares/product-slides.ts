import { isBrenvik } from './brenvik';
import type { ProductUpsell } from './upsell-fares';

export type ProductOnSale = ProductUpsell['product'];

/** A travel class as it is presented beside the others on sale. */
export interface ProductCompareSlide {
  readonly product: ProductOnSale;
  /** The text that leads to the next class; empty on the last one. */
  readonly htmlKey: string;
  readonly imageSrc: string;
}

export function productSlides(products: readonly ProductOnSale[], isTablet: boolean): ProductCompareSlide[] {
  const device = isTablet ? 'tablet' : 'smartphone';
  return products.map((product, index) => {
    const { key } = product.productData;
    const next = products.at(index + 1)?.productData.key;
    const hint = isBrenvik(next) ? 'S' : next;
    const photo = isBrenvik(key) ? 'sa' : key.toLowerCase();
    return {
      product,
      htmlKey: hint ? `PRODUCT.COMPARE_PNL_NEXT_STEP.${hint}` : '',
      imageSrc: `./assets/img/product-compare/${photo}-${device}.jpg`,
    };
  });
}
