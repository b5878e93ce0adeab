import type { Station } from '~/models/reference/station';

export enum RealTimeSearchType {
  TRAIN = 'byTrain',
  ROUTE = 'byRoute',
  ALL = 'all',
}

/** What the traveller wants to follow: one train, or the trains of a route. */
export interface RealTimeRequest {
  readonly stationFrom: Station | null;
  readonly stationTo: Station | null;
  /** Digits as they were typed, or a number. */
  readonly trainNumber: string | number | null;
  readonly searchType: RealTimeSearchType;
}
