/*
 * Builds a booking file for each entry of a fixed list of ready tickets and puts it into the
 * operator's ticket store when the tickets are first asked for. makeTicket takes an entry through
 * passengers, trains and fares, extras, payment and seats, and cancels the result where the entry
 * says so. The steps build on each other: fares depend on the passengers, the payment on the
 * balance that the extras leave, and a cancellation on a payment to give back. Times are relative
 * to the operator's clock, so the tickets stay near the present.
 */
import type { DateTime } from 'luxon';
import { AncillaryOperation } from '../../../../src/models/booking/hold/ancillary-service';
import { PaxType } from '../../../../src/models/booking/passengers/pax-type';
import {
  BookingPaymentStatus,
  PaymentAccountType,
  PaymentCode,
} from '../../../../src/models/booking/payment/payment-enums';
import { CASH_AND_POINTS } from '../../../data/booking/payment-means';
import { findFares, kindOf, STAFF_KINDS } from '../../../data/booking/fares-on-sale';
import { lockChoices } from '../../../data/booking/price-locks';
import type { ReadyTicket } from '../../../data/booking/ready-tickets';
import { READY_TICKETS } from '../../../data/booking/ready-tickets';
import type { Trip } from '../../../data/booking/timetable';
import { findTrips } from '../../../data/booking/timetable';
import { FARE_BASES } from '../../../data/fare-catalogue';
import type { Operator } from '../../../frame/operator';
import { Slot } from '../../../frame/state';
import { trafficSettings, trainEvents } from '../../traffic';
import { changeAncillaries } from '../ancillaries';
import { addBoats } from '../boats';
import type { BookedTrip, BookingFile, Passenger, Payment } from '../booking-file';
import { NO_BENEFIT } from '../lounge-accesses';
import { isSameName } from '../passengers';
import { addPayment, balanceOf } from '../payment/ledger';
import { seatEverybody } from '../seats';
import { deleteJourneys } from './ticket-changes';
import { ticketStore } from './ticket-store';

/**
 * An object and not a bare boolean, because ticketsOf changes it in place and must find the change
 * at the next call.
 */
const areMade = new Slot(() => ({ yes: false }));

const HOUR = 60 * 60 * 1000;
const DAY = 24 * HOUR;

/** The finished bookings, with those that were there from the beginning. */
export function ticketsOf(operator: Operator): Map<string, BookingFile> {
  const tickets = operator.state.of(ticketStore);
  const made = operator.state.of(areMade);
  if (!made.yes) {
    // Set before the loop, so that a call of ticketsOf from within makeTicket would get the map as
    // it is and not start the list again.
    made.yes = true;
    for (const ready of READY_TICKETS) tickets.set(ready.pnr, makeTicket(ready, operator));
  }
  return tickets;
}

/**
 * The first account whose agent has both names, or undefined. Accounts without an agent are passed
 * over. The open end of the tuple lets passengers with a type be looked up as well.
 */
const findCustomer = ({ accounts }: Operator, [firstName, lastName]: readonly [string, string, ...unknown[]]) =>
  accounts
    .map(({ agent }) => agent)
    .find((customer) => customer && isSameName(customer.Name, firstName) && isSameName(customer.Surname, lastName));

function readPassengers({ passengers, withInfant }: ReadyTicket, operator: Operator): Passenger[] {
  return passengers.map((name, index) => {
    const [firstName, lastName, type = PaxType.Adult] = name;
    const agent = findCustomer(operator, name);
    // Somebody without an account gets an address made of the name, and only the first passenger
    // can have the infant.
    return {
      type,
      firstName,
      lastName,
      customerNumber: agent?.CustomerId ?? null,
      email: agent?.Email ?? `${firstName}.${lastName}@example.com`.toLowerCase(),
      phone: agent?.PhoneNumber ?? null,
      hasInfant: index === 0 && withInfant === true,
    };
  });
}

/** The day's trains in their order, and the next day's where none is left; or those nearest to the wanted hour. */
function* listTrips(
  { hours }: ReadyTicket,
  [from, to]: readonly string[],
  day: DateTime,
  operator: Operator,
): Generator<Trip, void> {
  // Read lazily: the second day is searched only if findTrip has found nothing suitable on the
  // first.
  const tripsOn = (days: number) => findTrips(from, to, day.plus({ days }), operator.state.of(trafficSettings));
  if (hours === undefined) {
    yield* tripsOn(0);
    yield* tripsOn(1);
    return;
  }
  // At 23:00 a wish for 2 hours means 01:00 of the next day, so the neighbouring days are searched
  // too. The filter keeps trains on the wanted side of now: for -2 hours at 14:00 only those that
  // have left count, and 12:10 comes before 11:30, being 10 and not 30 minutes from 12:00.
  const now = operator.clock.now().getTime();
  const distance = ({ rides }: Trip) => Math.abs(rides[0].departure - now - hours * HOUR);
  yield* [-1, 0, 1]
    .flatMap(tripsOn)
    .filter(({ rides }) => rides[0].departure > now === hours > 0)
    .sort((a, b) => distance(a) - distance(b));
}

/**
 * Takes the first train on which the fare of the ready ticket is on offer, so the order of the
 * trips decides.
 */
function findTrip(ready: ReadyTicket, trips: Iterable<Trip>, passengers: readonly Passenger[]): BookedTrip {
  const basis = FARE_BASES.find(({ code }) => code === ready.fare);
  // Index 0 is a valid staff offer; only -1, for a fare of another kind, becomes null below.
  const staffOffer = STAFF_KINDS.indexOf(basis ? kindOf(basis) : '');
  for (const trip of trips) {
    const fare = findFares(trip, {
      currency: basis?.kind.currency ?? 'EUR',
      passengers: passengers.map(({ type }) => type),
      isDayReturn: false,
      staffOffer: staffOffer < 0 ? null : staffOffer,
      hasSpecialFare: false,
      reduction: null,
    }).find((offer) => offer.basis === basis);
    if (!fare) continue;
    const [bus] = trip.rides;
    // A bus-only ticket keeps just the first ride and takes over its key. A fare that is gone gets
    // another code on a copy of its basis, as the original is the entry in the shared catalogue.
    return {
      ...trip,
      ...(ready.isBusOnly && { key: bus.key, rides: [bus] }),
      fare: {
        ...fare,
        upgrade: null,
        basis: ready.isFareGone ? { ...fare.basis, code: 'SOLD' } : fare.basis,
      },
    };
  }
  throw new Error(`No train for the ready ticket ${ready.pnr}`);
}

function findTripsOf(ready: ReadyTicket, passengers: readonly Passenger[], operator: Operator): BookedTrip[] {
  const { route, day, returnDay } = ready;
  const onDay = (days: number) => operator.clock.italy().plus({ days });
  const out = findTrip(ready, listTrips(ready, route, onDay(day), operator), passengers);
  if (returnDay === undefined) return [out];
  // The wanted hours hold for the way out only; the way back takes the first suitable train of its
  // day.
  const wayBack = { ...ready, hours: undefined };
  // Copied first, since reverse works in place and would turn round the route in the shared list.
  const trips = listTrips(wayBack, [...route].reverse(), onDay(returnDay), operator);
  return [out, findTrip(wayBack, trips, passengers)];
}

/**
 * The dog goes on every journey, the boat only on the first ride of the first journey, for each
 * passenger.
 */
function addExtras(file: BookingFile, { withDog, boat }: ReadyTicket): BookingFile {
  const [{ rides }] = file.trips;
  const Pets = file.trips.map(({ key }) => ({ JourneySellKey: key, PetBase: AncillaryOperation.Add }));
  const withPets = changeAncillaries(file, withDog ? { PetData: { Pets } } : null, file.created, NO_BENEFIT);
  if (!boat) return withPets;
  const PaxSSRs = file.passengers.map((_, PassengerNumber) => ({ SSRCode: boat, PassengerNumber }));
  return addBoats(withPets, [{ SegmentSellKey: rides[0].key, PaxSSRs }], file.created);
}

/** First with what the ticket names, and the rest by card. */
function pay(file: BookingFile, { voucher, points, carnet }: ReadyTicket): BookingFile {
  const { currency } = file.trips[0].fare.basis.kind;
  const customer = file.buyer ?? '';
  const add = (current: BookingFile, payment: Pick<Payment, 'code' | 'amount' | 'account' | 'points'>) =>
    payment.amount > 0
      ? addPayment(current, {
          currency,
          status: BookingPaymentStatus.Approved,
          accountType: PaymentAccountType.Unmapped,
          ...payment,
        })
      : current;
  // A locked booking owes the price of the lock and not that of the journey.
  const due = (current: BookingFile) => (file.lock ? file.lock.price : balanceOf(current, currency));
  if (currency === 'LYP') return add(file, { code: PaymentCode.LoyaltyPoints, amount: due(file), account: customer });
  if (currency === 'CRN') return add(file, { code: PaymentCode.Carnet, amount: due(file), account: carnet ?? '' });
  // The card comes last and takes what is left: of 6000 due, a voucher of 1000 and points worth
  // 2000 leave 3000.
  const withVoucher = add(file, { code: PaymentCode.Voucher, amount: voucher ?? 0, account: '33333333333333333' });
  const amount = (points ?? 0) * CASH_AND_POINTS.centsPerPoint;
  const withPoints = add(withVoucher, { code: PaymentCode.CashAndPoints, amount, account: customer, points });
  return add(withPoints, { code: PaymentCode.Visa3ds, amount: due(withPoints), account: '************1111' });
}

/** Everything was given back that the fare gives back. */
function cancel(ticket: BookingFile, created: number): BookingFile {
  const keys = ticket.trips.map(({ key }) => key);
  const cancelled = deleteJourneys(ticket, keys, created);
  // The balance that remains is booked under the first payment, so the ticket must have one.
  const [payment] = ticket.payments;
  return addPayment(cancelled, { ...payment, parentId: payment.id, amount: balanceOf(cancelled, payment.currency) });
}

function makeTicket(ready: ReadyTicket, operator: Operator): BookingFile {
  const now = operator.clock.now().getTime();
  const passengers = readPassengers(ready, operator);
  const trips = findTripsOf(ready, passengers, operator);
  // Counted from the earlier of now and departure: a train that left 2 hours ago was booked 5 days
  // and 2 hours ago. Thus the first train always leaves after the booking and its change an hour
  // later, as deleteJourneys demands when a ticket is cancelled.
  const created = Math.min(now, trips[0].rides[0].departure) - 5 * DAY;
  const modified = created + HOUR;
  const [lock] = lockChoices(now + DAY, passengers.length);
  const isInPoints = trips[0].fare.basis.kind.currency === 'LYP';
  const empty: BookingFile = {
    pnr: ready.pnr,
    created,
    modified,
    trips,
    passengers,
    seats: [],
    charges: [],
    payments: [],
    lock: ready.isLocked ? { ...lock, isConfirmed: false } : null,
    buyer: findCustomer(operator, ready.buyer ?? ready.passengers[0])?.CustomerId ?? null,
    specialTypes: [...(isInPoints ? ['loyaltybooking'] : []), ...(ready.specialTypes ?? [])],
  };
  // Kept by the key of the ride, not of the ticket, so it holds for the train itself.
  if (ready.event !== undefined) operator.state.of(trainEvents).set(trips[0].rides[0].key, ready.event);
  const ticket = seatEverybody(operator, pay(addExtras(empty, ready), ready));
  return ready.isCancelled ? cancel(ticket, modified) : ticket;
}
