/** The travel classes, by the codes that fares and searches carry. */
export enum ProductClass {
  Kelvra = 'S',
  Ombrisk = 'T',
  Faldeno = 'P',
  Quillor = 'C',
  Brenvik = 'S1',
  Brenvik2 = 'S2',
}

/** The back end's second code of each travel class. */
export enum TravelClassCode {
  Kelvra = 'Y',
  Ombrisk = 'S',
  Faldeno = 'C',
  Quillor = 'F',
  Brenvik = 'U',
  Brenvik2 = 'D',
}

export interface CatalogueProduct {
  readonly key: ProductClass;
  readonly name: string;
  /** Empty until `setProductTexts`; a copy of a row keeps the texts of its moment. */
  readonly shortDescription: string;
  readonly description: string;
  /** Icons on the top line of the class's card. */
  readonly iconTopCls: readonly string[];
  readonly iconCls: readonly string[];
  readonly travelClassCode: TravelClassCode;
  readonly fastTrack: 'Y' | 'N';
  readonly lounge: 'Y' | 'N';
  readonly sequence: number;
}

export type ProductTexts = Pick<CatalogueProduct, 'shortDescription' | 'description'>;

const texts = new Map<ProductClass, ProductTexts>();

/** The texts come with the fare grid, in the traveller's language: the rows themselves never change. */
export function setProductTexts(key: ProductClass, productTexts: ProductTexts): void {
  texts.set(key, { shortDescription: productTexts.shortDescription, description: productTexts.description });
}

function product(row: Omit<CatalogueProduct, keyof ProductTexts>): CatalogueProduct {
  return {
    ...row,
    get shortDescription() {
      return texts.get(row.key)?.shortDescription ?? '';
    },
    get description() {
      return texts.get(row.key)?.description ?? '';
    },
  };
}

const brenvikIcons = ['lounge-tirvo', 'fast-track-user', 'food-premium', 'extra-spazio', 'wi-fi'];

export const ProductCatalogue: readonly CatalogueProduct[] = [
  product({
    key: ProductClass.Kelvra,
    name: 'Kelvra',
    iconTopCls: ['wi-fi'],
    iconCls: ['wi-fi', 'cinema'],
    travelClassCode: TravelClassCode.Kelvra,
    fastTrack: 'N',
    lounge: 'N',
    sequence: 1,
  }),
  product({
    key: ProductClass.Ombrisk,
    name: 'Ombrisk',
    iconTopCls: ['extra-spazio', 'wi-fi'],
    iconCls: ['extra-spazio', 'wi-fi'],
    travelClassCode: TravelClassCode.Ombrisk,
    fastTrack: 'N',
    lounge: 'N',
    sequence: 2,
  }),
  product({
    key: ProductClass.Faldeno,
    name: 'Faldeno Business',
    iconTopCls: ['seat', 'fast-track-user', 'snack', 'wi-fi'],
    iconCls: ['seat', 'fast-track-user', 'snack', 'wi-fi'],
    travelClassCode: TravelClassCode.Faldeno,
    fastTrack: 'Y',
    lounge: 'N',
    sequence: 3,
  }),
  product({
    key: ProductClass.Quillor,
    name: 'Quillor Executive',
    iconTopCls: ['lounge-tirvo', 'food-premium', 'extra-spazio', 'wi-fi'],
    iconCls: ['lounge-tirvo', 'fast-track-user', 'food-premium', 'extra-spazio', 'wi-fi'],
    travelClassCode: TravelClassCode.Quillor,
    fastTrack: 'Y',
    lounge: 'Y',
    sequence: 4,
  }),
  product({
    key: ProductClass.Brenvik,
    name: 'Brenvik',
    iconTopCls: brenvikIcons,
    iconCls: brenvikIcons,
    travelClassCode: TravelClassCode.Brenvik,
    fastTrack: 'Y',
    lounge: 'Y',
    sequence: 5,
  }),
  product({
    key: ProductClass.Brenvik2,
    name: 'Brenvik2',
    iconTopCls: brenvikIcons,
    iconCls: brenvikIcons,
    travelClassCode: TravelClassCode.Brenvik2,
    fastTrack: 'Y',
    lounge: 'Y',
    sequence: 6,
  }),
];
