/** How a customer's free upgrades or lounge accesses apply to a booking. */
export enum LoyaltyBenefitStatus {
  None = 0,
  /** Any number, for the customer alone. */
  UnlimitedIncluded = 1,
  UnlimitedIncludedWithCompanion = 2,
  /** Matched by the back end after the booking. */
  AnyTechnical = 3,
  /** A number of accesses that is enough for everybody who travels, or isn't. */
  LimitedCovers = 4,
  LimitedNotCovers = 5,
}
