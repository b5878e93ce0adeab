import type { LocalDateTime } from '~/models/common/date-helper';
import type { Station } from '~/models/reference/station';

/** Which end of a train journey a taxi ride belongs to. */
export enum RideSide {
  /** To the station of departure. */
  DropOff = 0,
  /** From the station of arrival. */
  Pickup = 1,
}

export enum RideRequestMode {
  /** Booked in advance for a given time. */
  Reserved = 0,
  OnDemand = 1,
}

/** One ride that a traveller is offered. */
export interface RideOption {
  /** Under the name that the partner gives it. */
  readonly station: Station;
  readonly side: RideSide;
  /** The key of its text. */
  readonly label: string;
}

/** What counts of a journey for the rides to and from it. Times are those of Italy's clocks. */
export interface RideJourney {
  readonly dep: Pick<Station, 'code'>;
  readonly arr: Pick<Station, 'code'>;
  readonly depTime: LocalDateTime;
  readonly arrTime: LocalDateTime;
}
