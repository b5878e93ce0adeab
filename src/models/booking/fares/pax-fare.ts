import type { Fare, PaxFare } from '~/models/api/booking-records';
import type { PaxType } from '~/models/booking/passengers/pax-type';

/** The prices of a fare for one passenger of the type. */
export const findPaxFare = (fare: Fare | null | undefined, paxType: PaxType | undefined): PaxFare | undefined =>
  fare?.PaxFares?.find(({ PaxType }) => PaxType === paxType);
