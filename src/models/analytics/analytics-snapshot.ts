import type { BookingIdentity } from '~/models/booking/booking-identity';
import type { BookingState } from '~/models/booking/booking-state';
import type { AuthInfo } from '~/models/customer/auth-info';
import type { DeviceSettings } from '~/models/device/device-settings';

/**
 * What the app knows at the moment of a report. All of it is replaced and never changed in place, so that the report
 * may be composed later.
 */
export interface AnalyticsSnapshot {
  readonly booking: BookingState;
  /** The latest identity, which the slice of an effect under way may not hold yet. */
  readonly currentIdentity: BookingIdentity;
  readonly auth: AuthInfo;
  readonly isCustomerLogged: boolean;
  readonly settings: DeviceSettings | null;
}
