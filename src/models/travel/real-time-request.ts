import type { FieldsOf } from '~/models/common/base-model';
import type { Station } from '~/models/reference/station';

export enum RealTimeSearchType {
  TRAIN = 'byTrain',
  ROUTE = 'byRoute',
  ALL = 'all',
}

/** What the traveller wants to follow: one train, or the trains of a route. */
export class RealTimeRequest {
  readonly stationFrom: Station | null = null;
  readonly stationTo: Station | null = null;
  /** Digits as they were typed, or a number. */
  readonly trainNumber: string | number | null = null;
  readonly searchType: RealTimeSearchType = RealTimeSearchType.ALL;

  constructor(fields: Partial<RealTimeFields> = {}) {
    Object.assign(this, fields);
  }

  /** Whether what its kind of search needs is there. */
  validate(): boolean {
    if (this.searchType === RealTimeSearchType.TRAIN) return !!this.trainNumber;
    if (this.searchType === RealTimeSearchType.ROUTE) return !!this.stationFrom && !!this.stationTo;
    return true;
  }
}

export type RealTimeFields = FieldsOf<RealTimeRequest>;
