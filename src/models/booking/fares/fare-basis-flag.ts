/** What the fare grid says of a fare: each flag is an attribute that is "Y" when set. */
export enum FareBasisFlag {
  /** Sold together with another train. */
  Congiunti = 'congiunti',
  Reseating = 'reseating',
  /** Out and back on one day. */
  DayReturn = 'ar',
  TirvoFamily = 'fam',
  Flex = 'flx',
  /** Never shown as a journey's price, though on sale. */
  HideBestFare = 'hidebestfare',
  PromoCrm = 'promoCRM',
}
