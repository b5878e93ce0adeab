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
