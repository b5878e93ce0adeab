export enum JourneyPlace {
  Departure = 'departure',
  Arrival = 'arrival',
}

export enum JourneySide {
  Outbound = 'outbound',
  Inbound = 'inbound',
}

export enum MarketFlow {
  Tirvo = 0,
  /** Partner stations, sold on the operator's partner pages. */
  WhiteLabel = 1,
}
