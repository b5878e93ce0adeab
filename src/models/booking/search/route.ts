import type { Station } from '~/models/reference/station';

/** The product shop sells trips between cities instead of stations. */
export interface Route<Place = Station> {
  readonly dep: Place | null;
  readonly arr: Place | null;
}

/** Calendar days of the device, as picked. Without an inbound day the trip is one way. */
export interface SearchDates {
  readonly outbound: Date;
  readonly inbound: Date | null;
}

export interface Promocode {
  readonly code: string | null;
  /** The code came with a link: the search panel does not show it. */
  readonly hidden: boolean;
}
