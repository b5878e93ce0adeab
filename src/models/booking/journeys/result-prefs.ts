import type { FareBasisFlagRule, FareBasisRestriction } from '~/models/booking/fares/fare-filters';
import type { LocalDateTime } from '~/models/common/date-helper';

/** What the session asks of the trains of one side, beside the traveller's own filter. */
export interface ResultPrefs {
  /** By Italy's clocks. Trains that left before are not shown. */
  readonly startsFromTime?: LocalDateTime;
  /** Only trains of this day are shown. */
  readonly dayLimit?: LocalDateTime;
  /** The service of a boat that must still have room. */
  readonly withSSR?: string;
  readonly fareBasisFlagRules?: readonly FareBasisFlagRule[];
  readonly fareBasisRestrictions?: FareBasisRestriction;
  /** A ticket that was not paid in euro is changed without a difference in price. */
  readonly skipDeltaCount?: boolean;
}
