import type { BookingPassenger } from '~/models/api/booking-records';
import type { JourneyPaxs, Passenger } from './passengers';
import { PaxType } from './pax-type';

/** Who travels on a booking, from the back end's records. */

export const readPassenger = (passenger: BookingPassenger): Passenger => ({
  name: passenger.FirstName,
  surname: passenger.LastName,
  passengerNumber: passenger.PassengerNumber,
  usercode: passenger.CustomerNumber ?? '',
  paxType: passenger.PaxType,
  email: passenger.EmailAddress ?? '',
  phone: passenger.Phone ?? '',
});

/** Infants have no record of their own. Pets are told by the journeys. */
export function readJourneyPaxs(passengers: readonly BookingPassenger[]): JourneyPaxs {
  const count = (type: PaxType) => passengers.filter((passenger) => passenger.PaxType === type).length;
  return {
    adult: count(PaxType.Adult),
    young: count(PaxType.Young),
    child: count(PaxType.Child),
    senior: count(PaxType.Senior),
    infant: passengers.filter(({ PassengerInfants }) => PassengerInfants).length,
    pet: 0,
    passengers: passengers.map(readPassenger),
  };
}
