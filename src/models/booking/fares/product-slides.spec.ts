import { ProductCatalogue } from './product-catalogue';
import type { ProductOnSale } from './product-slides';
import { productSlides } from './product-slides';

it.each([
  ['S', false, ['s-smartphone', '']],
  ['S,T,P', false, ['s-smartphone', 'T', 't-smartphone', 'P', 'p-smartphone', '']],
  ['C,S2', true, ['c-tablet', 'S', 'sa-tablet', '']],
])('shows each of the classes %s and leads to the next', (keys, isTablet, expected) => {
  const products = keys
    .split(',')
    .map((key) => ({ productData: ProductCatalogue.find((row) => row.key === key) }) as ProductOnSale);
  const slides = productSlides(products, isTablet);
  const photoOf = (path: string) => /product-compare\/(.+)\.jpg$/.exec(path)?.[1];
  expect(slides.flatMap(({ imageSrc, htmlKey }) => [photoOf(imageSrc), htmlKey.split('.').at(-1)])).toEqual(expected);
});
