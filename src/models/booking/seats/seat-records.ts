import type { GetSeatAvailabilityAnswer } from '~/models/api/booking-messages';
import type { BackEndDate } from '~/models/api/booking-records';
import type { ErrorApi } from '~/models/api/error-api';
import type { ChangeSegment } from '~/models/booking/journeys/side-view';
import type { PassengerSeat } from '~/models/booking/passengers/passengers';
import type { JourneySide } from '~/models/reference/journey-enums';

/** The train set of a segment with its seats, and what they cost. */
export type SeatAvailabilityResponse = GetSeatAvailabilityAnswer;

/** What holds for the choice of seats on one train. */
export interface SeatMapPolicy {
  /** Seats that nobody has chosen are shown as free. */
  readonly hidePreAssignedSeat: boolean;
  /** The first passenger travels with a dog and keeps the seat that goes with it. */
  readonly applyPetRule: boolean;
}

/** What the operator calls a group of seats, and how it is drawn. */
export interface SeatGroupRule {
  /** The groups for which it holds, such as "1,2". */
  readonly code: string;
  /** A `SeatGroupIcon`, unless the operator has a new one. */
  readonly description: string;
  /** A `SeatGroupClass`, or the mark for an unknown one. */
  readonly css: string;
}

/** The seats of a group cost from `min` to `max`. */
export interface SeatGroupPrice {
  readonly min: number;
  readonly max: number;
  readonly groupKey: number;
  /** The description of the group's rule. */
  readonly groupRuleKey: string;
  /** Free because of the passenger's loyalty level. */
  readonly loyaltyOverride: boolean;
}

/** What is known of the seats on one train. One with an error is not offered. */
export interface SeatAvailabilityInfo {
  readonly segment: ChangeSegment;
  readonly seatsMap: SeatAvailabilityResponse | null;
  /** Of the whole train in the class travelled, by seat group. */
  readonly priceListAmbient: ReadonlyMap<number, SeatGroupPrice>;
  readonly travelClass: string;
  readonly hasSeatsWithCost: boolean;
  readonly freeGroupItem: SeatGroupPrice | null;
  readonly error?: ErrorApi;
}

/** For each side the trains in travel order; null without a train. */
export type SeatInfosBySide = Readonly<Record<JourneySide, readonly SeatAvailabilityInfo[] | null>>;

/** The seat that a passenger has chosen on a train. */
export interface SeatAssignment {
  readonly paxIdx: number;
  readonly amount: number;
  readonly seat: PassengerSeat;
  /** Not chosen: it comes with the passenger's dog. */
  readonly asPet: boolean;
  /** When it was chosen. */
  readonly commitTS: number;
}

/** By segment key; at most one for each passenger. */
export type SeatAssignments = Readonly<Record<string, readonly SeatAssignment[]>>;

export interface AssignSeatRequest {
  /** As the back end writes it, for example in a `PassengerSeat`. */
  readonly trainNumber: string | number;
  readonly std: BackEndDate;
  readonly departureStation: string;
  readonly arrivalStation: string;
  readonly passengerNumber: number;
  readonly seatNumber: string;
  readonly compartmentId: string;
}
