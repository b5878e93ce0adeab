import { ProductCatalogue, ProductClass } from './product-catalogue';
import type { CatalogueProduct } from './product-catalogue';

/** Brenvik's compartments are sold as two travel classes that travellers know as one. */
export const isBrenvik = (productClass: ProductClass | undefined): boolean =>
  productClass === ProductClass.Brenvik || productClass === ProductClass.Brenvik2;

/** The class under the name that travellers know. */
export function findShownProduct(productClass: ProductClass): CatalogueProduct | undefined {
  const product = ProductCatalogue.find(({ key }) => key === productClass);
  return product?.key === ProductClass.Brenvik2 ? { ...product, name: 'Brenvik' } : product;
}
