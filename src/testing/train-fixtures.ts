import type { Fare, Journey, Segment } from '~/models/api/booking-records';
import type { FareBasisNode } from '~/models/api/content-records-messages';
import type { FareBasisFlag } from '~/models/booking/fares/fare-basis-flag';
import type { UpsellGridLookup } from '~/models/booking/fares/upsell-fares';
import { PaxType } from '~/models/booking/passengers/pax-type';
import { ProductClass } from '~/models/booking/fares/product-catalogue';
import { atItalyTime, createFare, createJourney } from './booking-fixtures';

/** Trains on sale for two adults, with just enough in them to choose from. */

/** The price is that of one adult. The sell key is the fare basis code too, unless the fields say otherwise. */
export const createFareForTwo = (FareSellKey: string, price: number, fields: Partial<Fare> = {}): Fare => ({
  ...createFare(FareSellKey, { prices: { [PaxType.Adult]: price } }),
  DiscountedFarePrice: price * 2,
  FareBasisCode: FareSellKey,
  ProductClass: ProductClass.Kelvra,
  ...fields,
});

/** Knows every fare but "UNKNOWN"; the flags are those of the fares named. */
export const createFareGrid = (flags: Record<string, readonly FareBasisFlag[]> = {}): UpsellGridLookup => ({
  getFareInfoByFareBasisCode: (code) => {
    if (code === 'UNKNOWN') return null;
    const set = Object.fromEntries((flags[code] ?? []).map((flag) => [flag, 'Y']));
    return { id: code, fareBasis: { code, ...set } as unknown as FareBasisNode };
  },
  getProductInfoByCode: () => undefined,
});

interface TrainOptions {
  /** By Italy's clocks, as "2026-06-10 09:30"; one pair for each segment. */
  readonly times?: readonly (readonly [departure: string, arrival: string])[];
  readonly stations?: string[];
  readonly fares?: Fare[];
}

/** From Rome to Milan, from half past nine to half past twelve, unless told otherwise. */
export function createTrain(JourneySellKey: string, options: TrainOptions = {}): Journey {
  const {
    times = [['2026-06-10 09:30', '2026-06-10 12:30']],
    stations = ['RMT', 'MC_', 'OUE'].slice(0, times.length + 1),
    fares = [createFareForTwo(`${JourneySellKey}-fare`, 40)],
  } = options;
  const Segments = createJourney(JourneySellKey, stations).Segments.map(({ Fare: _, ...segment }, index): Segment => {
    const [STD, STA] = times[index].map(atItalyTime);
    return { ...segment, STD, STA, Legs: [{ ...segment.Legs[0], STD, STA }], Fares: index === 0 ? fares : [] };
  });
  return { JourneySellKey, Segments };
}

/** As the store keeps its records: whoever changes one in place fails. */
export function deepFreeze<T>(value: T): T {
  if (typeof value === 'object' && value !== null && !Object.isFrozen(value)) {
    Object.freeze(value);
    Object.values(value).forEach(deepFreeze);
  }
  return value;
}
