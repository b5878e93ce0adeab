import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { FareLockChoice } from '~/models/booking/fares/fare-lock-info-reducer';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import type { JourneyPaxs } from '~/models/booking/passengers/passengers';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import type { Product } from '~/models/shop/product';
import type { BookingStateHelper } from './booking-state-helper';

/** What the functions behind a cart read of it. */
export interface CartData {
  readonly identity: BookingIdentity;
  readonly fareLockChoice: FareLockChoice | null;
  readonly seaConnectionInfo: SeaConnectionInfo | null;
  readonly paxs: JourneyPaxs | null;
  readonly journeyOut: JourneyView | null;
  readonly journeyIn: JourneyView | null;
  readonly product: Product | null;
  readonly stateHelper: BookingStateHelper;
}
