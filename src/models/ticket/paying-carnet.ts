import type { CatalogueProduct } from '~/models/booking/fares/product-catalogue';
import type { FareInfo } from '~/models/reference/content/fare-grid';
import type { Station } from '~/models/reference/station';

/** A pack of trips that somebody has bought, as a ticket knows the one that paid it. */
export interface PayingCarnet {
  readonly carnetId: string;
  readonly customerHolder: {
    readonly id: string;
    readonly name: string;
    readonly surname: string;
    readonly email: string;
  };
  readonly isBusiness: boolean;
  readonly isActive: boolean;
  readonly productId: string;
  readonly productName: string;
  readonly price: number;

  readonly fareInfo: FareInfo | null;
  readonly fareType: string;
  readonly product: CatalogueProduct | null;

  readonly dep: Station;
  readonly arr: Station;
  readonly isMonoDirectional: boolean;

  readonly startDate: Date;
  readonly endDate: Date;
  /** The days on which it may be used. */
  readonly validDates: readonly Date[];
  readonly dowAvailability: string;
  readonly daysOfValidity: string;

  readonly couponsTot: string;
  readonly couponsAvailable: number;
}
