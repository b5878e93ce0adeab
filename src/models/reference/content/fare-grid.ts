import type { ClassOfServiceNode, FareBasisNode, ProductClassNode } from '~/models/api/content-records-messages';
import type { CatalogueProduct } from '~/models/booking/fares/product-catalogue';
import type { XmlValue } from '~/models/common/xml-reader';
import { isSameCode } from '~/models/common/is-same-code';
import { asList } from '~/models/reference/content-nodes';

/** The fares of one class of service. */
export interface FareCell {
  id: string;
  fareBasis?: FareBasisNode[];
}

/** Every fare on sale and the texts about it. */
export interface FareGridDocument {
  fareGrids?: {
    grid?: {
      fareCells?: { fare?: FareCell[] };
      classOfServices?: { group?: { classesOfService?: { classOfService?: ClassOfServiceNode[] } } };
      productClasses?: { productClass?: ProductClassNode[] };
    };
    /** The last day on sale, as "DD/MM/YYYY". */
    DatesbyChannel?: { maxdateiOS: string; maxdateAndroid: string };
  };
}

/** What the grid knows of a fare basis code. */
export interface FareInfo {
  /** Of the fare cell: the id of its class of service. */
  readonly id: string;
  readonly fareBasis: FareBasisNode;
  readonly classOfService?: ClassOfServiceNode;
}

/** Whether seats on both trains of a joint fare are found after the purchase. */
export enum ReseatingAvailability {
  NotAvailable = 0,
  WithoutReseating = 1,
  WithReseating = 2,
}

/** About a fare that is sold together with another train. */
export interface CongiuntiFareInfo {
  readonly name: string;
  readonly mode: ReseatingAvailability;
  readonly product?: CatalogueProduct;
}

const LISTS = ['fareBasis', 'fare', 'classOfService', 'farePolicy', 'productClass'];

/** The document with lists where it may hold several elements, also for a single one. */
export function withFareLists(node: XmlValue): XmlValue {
  if (Array.isArray(node)) return node.map(withFareLists);
  if (typeof node !== 'object') return node;
  return Object.fromEntries(
    Object.entries(node).map(([name, value]) => [
      name,
      withFareLists(LISTS.includes(name) && !Array.isArray(value) ? [value] : value),
    ]),
  );
}

export const fareCellsOf = (document: FareGridDocument | null | undefined): FareCell[] =>
  asList(document?.fareGrids?.grid?.fareCells?.fare);

/** By fare basis code in small letters: a list of trains asks for hundreds. A code in two cells belongs to the first. */
export function indexFares(
  cells: readonly FareCell[],
  classes: readonly ClassOfServiceNode[],
): ReadonlyMap<string, FareInfo> {
  const fares = new Map<string, FareInfo>();
  for (const { id, fareBasis: bases } of cells) {
    const classOfService = classes.find((candidate) => isSameCode(candidate.id, id));
    for (const fareBasis of asList(bases)) {
      const code = fareBasis.code?.toLowerCase();
      if (code && !fares.has(code)) fares.set(code, { id, fareBasis, classOfService });
    }
  }
  return fares;
}
