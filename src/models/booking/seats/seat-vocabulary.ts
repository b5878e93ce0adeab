/** How a seat stands, as the back end tells it. */
export enum SeatAvailability {
  Unmapped = -1,
  Unknown = 0,
  Reserved = 1,
  Blocked = 2,
  HeldForAnotherSession = 3,
  /** By a passenger of this booking. */
  HeldForThisSession = 4,
  Open = 5,
  Missing = 6,
  NotVisible = 7,
  CheckedIn = 8,
  FleetBlocked = 9,
  Restricted = 10,
  Broken = 11,
  /** By the ticket that is being changed. */
  ReservedForPNR = 12,
}

/** The classes that tell a seat's state on the drawing of its coach. */
export enum SeatStateClass {
  Processing = 'processing',
  Free = 'seat-free',
  Passenger = 'seat-passenger',
  OtherPassenger = 'seat-other',
  Busy = 'seat-busy',
  Unknown = 'seat-unknown',
}

/** The classes that tell a free seat's group on the drawing. */
export enum SeatGroupClass {
  Standard = 'group-standard',
  StandardTable = 'group-standard-table',
  Premium = 'group-premium',
  PremiumXL = 'group-premium-xl',
}

/** What stands in the place of a group's class when the group has no rule, or a rule with an unknown word. */
export const GROUP_RULE_NOT_FOUND = 'GROUP_RULE_NOT_FOUND';
export const GROUP_NOT_MAPPED = 'GROUP_NOT_MAPPED_IN_VYX';

/** The groups' names, which name their icons and texts too. */
export enum SeatGroupIcon {
  Standard = 'Posto_Standard',
  StandardTable = 'Posto_Standard_tavolino',
  Premium = 'Posto_Premium',
  PremiumXL = 'Premium_tavolino',
}
