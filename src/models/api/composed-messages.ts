import type { HoldBookingRequest } from '~/models/booking/hold/hold-booking-request';
import type { SearchRequest } from '~/models/booking/search/search-request';
import type { FieldsOf } from '~/models/common/base-model';
import type { ApiEnvelope } from './envelope';

/**
 * The bodies of the booking manager whose fields the app composes of its cart: the class that does so defines them.
 * They stand apart from the answers, which the cart itself is made of.
 */

export interface GetAvailableTrainsBody extends ApiEnvelope {
  GetAvailableTrains: FieldsOf<SearchRequest>;
}

export type HoldBookingBody = ApiEnvelope & FieldsOf<HoldBookingRequest>;

export type UpdatePassengersBody = ApiEnvelope & Pick<HoldBookingBody, 'BookingContact' | 'Passengers'>;
