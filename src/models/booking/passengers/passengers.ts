import type { PaxType } from './pax-type';

export interface PassengerSeat {
  /** Coach and seat. */
  readonly compartmentDesignator: string;
  readonly unitDesignator: string;
  readonly trainNumber: string;
  readonly isMultiLegSeat: boolean;
  readonly passengerNumber: number;
  readonly departureStation: string;
  readonly arrivalStation: string;
}

/** For each train of a journey, in order, the seats that one passenger has on it. */
export type SeatsByTrain = readonly (readonly PassengerSeat[])[];

export interface Passenger {
  readonly name: string;
  readonly surname: string;
  readonly email: string;
  readonly phone: string;
  readonly paxType: PaxType;
  /** The customer code. */
  readonly usercode: string;
  /** The back end's number; -1 for an infant. */
  readonly passengerNumber: number;
  readonly addToContacts?: boolean;
  /** "byBook" when taken from the customer's address book. */
  readonly source?: 'typed' | 'byBook';
  /** Of a business that buys a travel pack. */
  readonly legalName?: string;
  readonly partitaIva?: string;

  /** The code of a customer who signed up while booking. */
  readonly userCode_recordedInFlow?: string;
  /** Whoever travels on a ticket bought as a gift. */
  readonly loyaltyGiftReceiver?: LoyaltyGiftReceiver | null;

  readonly seatsOut?: SeatsByTrain | null;
  readonly seatsIn?: SeatsByTrain | null;
  /** Sell keys of the segments on which the passenger changes seat along the way. */
  readonly segmentsWithMultiLegSeatsOut?: readonly string[] | null;
  readonly segmentsWithMultiLegSeatsIn?: readonly string[] | null;
}

export type LoyaltyGiftReceiver = Pick<Passenger, 'name' | 'surname'> &
  Partial<Pick<Passenger, 'paxType' | 'email' | 'usercode'>>;

/** How many people of each type travel, and who they are once that is known. */
export interface JourneyPaxs {
  readonly adult: number;
  readonly young: number;
  readonly child: number;
  readonly infant: number;
  readonly senior: number;
  readonly pet: number;
  readonly passengers: readonly Passenger[];
  /** A seat chosen on the seat map is charged in the booking. */
  readonly assignedByMap?: boolean;
}

export const ONE_ADULT: JourneyPaxs = { adult: 1, young: 0, child: 0, infant: 0, senior: 0, pet: 0, passengers: [] };
