import { ErrorCode } from '../../../src/models/api/error-code';
import type { AgentMessage } from '../../../src/models/api/session-messages';
import { PaxType } from '../../../src/models/booking/passengers/pax-type';
import type { SaleTerms } from '../../data/booking/fares-on-sale';
import { findFares, kindOf, readFareKey, RESTRICTED_KINDS, STAFF_KINDS } from '../../data/booking/fares-on-sale';
import type { MeansOfPayment } from '../../data/booking/prices';
import { judgePromotion, SPECIAL_FARE_PROMOTIONS } from '../../data/booking/promotions';
import type { Trip } from '../../data/booking/timetable';
import { findTripByKey } from '../../data/booking/timetable';
import type { FareBasis } from '../../data/fare-catalogue';
import { BackEndFailure } from '../../frame/back-end-failure';
import { isSameDay } from '../../frame/clock';
import type { Operator } from '../../frame/operator';
import { trafficSettings } from '../traffic';
import type { BookedTrip, Passenger } from './booking-file';

const MOST_PASSENGERS = 9;

export const refuse = (reason: string): BackEndFailure => new BackEndFailure(ErrorCode.SellFailure, undefined, reason);

/** What the app names when it wants to book a journey. */
export interface WantedTrip {
  readonly JourneySellKey: string;
  readonly FareSellKey: string;
}

/** Nobody travels who is too young to travel alone, and nobody more than a booking takes. */
export function checkParty(types: readonly PaxType[]): void {
  if (types.length === 0 || types.length > MOST_PASSENGERS) throw refuse('Too few or too many passengers');
  if (types.every((type) => type === PaxType.Child)) throw refuse('Children do not travel alone');
}

export function findTripOnSale(operator: Operator, key: string): Trip {
  const trip = findTripByKey(key, operator.state.of(trafficSettings));
  if (!trip) throw refuse(`No such journey: ${key}`);
  if (trip.rides[0].departure < operator.clock.now().getTime()) throw refuse('The train has left');
  return trip;
}

/** Fares for staff, for points and for a personal promotion are only for customers who have a right to them. */
export function checkRights(basis: FareBasis, customer: AgentMessage | null): void {
  const kind = kindOf(basis);
  const staffOffer = STAFF_KINDS.indexOf(kind);
  const isAllowed =
    (staffOffer < 0 || customer?.EmployeeOffers?.some(({ OfferType }) => OfferType === staffOffer)) &&
    (kind !== 'CRM' || hasSpecialFare(customer)) &&
    (kind !== 'LYP' || customer);
  if (!isAllowed) throw new BackEndFailure(ErrorCode.FareNotApplicableToCurrentUser);
}

export const hasSpecialFare = (customer: AgentMessage | null): boolean =>
  customer?.AvailablePromotions?.some(({ PromotionId }) => SPECIAL_FARE_PROMOTIONS.includes(PromotionId)) === true;

export const isDayReturn = ([out, back]: readonly Trip[]): boolean =>
  !!back && isSameDay(out.rides[0].departure, back.rides[0].departure);

/** The fare that the key names, as long as it is on sale on this train and for these passengers. */
export function sellFare(
  trip: Trip,
  fareKey: string,
  passengers: readonly Passenger[],
  { customer, isReturn }: { customer: AgentMessage | null; isReturn: boolean },
): BookedTrip {
  const { basis, promotion } = readFareKey(fareKey);
  if (!basis) throw refuse(`No such fare: ${fareKey}`);
  const judgement = promotion ? judgePromotion(promotion, customer, passengers.length) : null;
  const staffOffer = STAFF_KINDS.indexOf(kindOf(basis));
  const terms: SaleTerms = {
    currency: basis.kind.currency,
    passengers: passengers.map(({ type }) => type),
    isDayReturn: isReturn,
    staffOffer: staffOffer < 0 ? null : staffOffer,
    hasSpecialFare: true,
    reduction: judgement && 'percent' in judgement ? judgement : null,
  };
  const fare = findFares(trip, terms).find(({ key }) => key === fareKey);
  if (!fare) throw refuse(`Not on sale: ${fareKey}`);
  return { ...trip, fare: { ...fare, upgrade: null } };
}

/** Trips of a purchase: known, on sale, in the order in which they are travelled and at fares that go together. */
export function sellTrips(
  operator: Operator,
  wanted: readonly (WantedTrip & { CurrencyCode: string | null })[],
  passengers: readonly Passenger[],
  customer: AgentMessage | null,
): BookedTrip[] {
  const trips = wanted.map(({ JourneySellKey }) => findTripOnSale(operator, JourneySellKey));
  const isReturn = isDayReturn(trips);
  const booked = trips.map((trip, index) =>
    sellFare(trip, wanted[index].FareSellKey, passengers, { customer, isReturn }),
  );
  for (const [index, { fare }] of booked.entries()) {
    checkRights(fare.basis, customer);
    if (fare.basis.kind.currency !== (wanted[index].CurrencyCode as MeansOfPayment))
      throw refuse('The fare is not sold for this means of payment');
  }
  checkOrder(booked);
  return booked;
}

export function checkOrder(trips: readonly BookedTrip[]): void {
  if (trips.length === 0 || trips.length > 2) throw refuse('A booking has one or two journeys');
  if (trips.length === 1) return;
  const [out, back] = trips;
  if (back.rides[0].departure < out.rides[out.rides.length - 1].arrival)
    throw refuse('The second journey begins before the first has ended');
  const kinds = trips.map(({ fare }) => kindOf(fare.basis));
  if (kinds[0] !== kinds[1] && kinds.some((kind) => RESTRICTED_KINDS.includes(kind)))
    throw refuse('These fares can not be combined');
}

/** The same fare at the same price on another train: what a change of time and an early departure bring. */
export const moveTo = (trip: Trip, { fare }: BookedTrip): BookedTrip => ({
  ...trip,
  fare: { ...fare, key: [trip.rides[0].key, ...fare.key.split('/').slice(1)].join('/') },
});
