import type { DateTime } from 'luxon';
import { AncillaryOperation } from '../../../../src/models/booking/hold/ancillary-service';
import { PaxType } from '../../../../src/models/booking/passengers/pax-type';
import {
  BookingPaymentStatus,
  PaymentAccountType,
  PaymentCode,
} from '../../../../src/models/booking/payment/payment-enums';
import type { SaleTerms } from '../../../data/booking/fares-on-sale';
import { findFares } from '../../../data/booking/fares-on-sale';
import { lockChoices } from '../../../data/booking/price-locks';
import type { ReadyTicket } from '../../../data/booking/ready-tickets';
import { READY_TICKETS } from '../../../data/booking/ready-tickets';
import { findTrips } from '../../../data/booking/timetable';
import type { Operator } from '../../../frame/operator';
import { Slot } from '../../../frame/state';
import { trafficSettings } from '../../traffic';
import { changeAncillaries } from '../ancillaries';
import type { BookedTrip, BookingFile, Passenger } from '../booking-file';
import { NO_BENEFIT } from '../lounge-accesses';
import { isSameName } from '../passengers';
import { addPayment, balanceOf } from '../payment/ledger';
import { seatEverybody } from '../seats';
import { ticketStore } from './ticket-store';

const areMade = new Slot(() => ({ yes: false }));

const HOUR = 60 * 60 * 1000;

const currencyOf = ({ fare }: ReadyTicket) => (fare.endsWith('LYP') ? 'LYP' : 'EUR');

/** The finished bookings, with those that were there from the beginning. */
export function ticketsOf(operator: Operator): Map<string, BookingFile> {
  const tickets = operator.state.of(ticketStore);
  const made = operator.state.of(areMade);
  if (!made.yes) {
    made.yes = true;
    for (const ready of READY_TICKETS) tickets.set(ready.pnr, makeTicket(ready, operator));
  }
  return tickets;
}

function readPassengers({ passengers, withInfant }: ReadyTicket, { accounts }: Operator): Passenger[] {
  return passengers.map(([firstName, lastName, type = PaxType.Adult], index) => {
    const agent = accounts
      .map((account) => account.agent)
      .find((customer) => customer && isSameName(customer.Name, firstName) && isSameName(customer.Surname, lastName));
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

/** Of today's trains one in some hours, so that there is still something to do with the ticket. */
function findTrip(
  ready: ReadyTicket,
  [from, to]: readonly string[],
  day: DateTime,
  types: PaxType[],
  operator: Operator,
) {
  const earliest = ready.day === 0 ? operator.clock.now().getTime() + 3 * HOUR : 0;
  const terms: SaleTerms = {
    currency: currencyOf(ready),
    passengers: types,
    isDayReturn: false,
    staffOffer: null,
    hasSpecialFare: false,
    reduction: null,
  };
  // Late in the evening, today's trains have left.
  const trips = [day, day.plus({ days: 1 })].flatMap((date) =>
    findTrips(from, to, date, operator.state.of(trafficSettings)),
  );
  const offers = trips
    .filter(({ rides }) => rides[0].departure > earliest)
    .flatMap((trip) =>
      findFares(trip, terms).map((fare): BookedTrip => ({ ...trip, fare: { ...fare, upgrade: null } })),
    );
  const found = offers.find(({ fare }) => fare.basis.code === ready.fare);
  if (!found) throw new Error(`No train for the ready ticket ${ready.pnr}`);
  return found;
}

function makeTicket(ready: ReadyTicket, operator: Operator): BookingFile {
  const now = operator.clock.now().getTime();
  const passengers = readPassengers(ready, operator);
  const types = passengers.map(({ type }) => type);
  const onDay = (days: number) => operator.clock.italy().plus({ days });
  const trips = [
    findTrip(ready, ready.route, onDay(ready.day), types, operator),
    ...(ready.returnDay === undefined
      ? []
      : [findTrip(ready, [...ready.route].reverse(), onDay(ready.returnDay), types, operator)]),
  ];
  const booked = now - 5 * 24 * HOUR;
  const currency = currencyOf(ready);
  const isInPoints = currency === 'LYP';
  const [lock] = lockChoices(now + 24 * HOUR, passengers.length);
  const empty: BookingFile = {
    pnr: ready.pnr,
    created: booked,
    modified: booked + HOUR,
    trips,
    passengers,
    seats: [],
    charges: [],
    payments: [],
    lock: ready.isLocked ? { ...lock, isConfirmed: false } : null,
    specialTypes: isInPoints ? ['loyaltybooking'] : [],
  };
  const Pets = trips.map(({ key }) => ({ JourneySellKey: key, PetBase: AncillaryOperation.Add }));
  const file = changeAncillaries(empty, ready.withDog ? { PetData: { Pets } } : null, booked, NO_BENEFIT);
  return seatEverybody(
    operator,
    addPayment(file, {
      code: isInPoints ? PaymentCode.LoyaltyPoints : PaymentCode.Visa3ds,
      amount: file.lock ? file.lock.price : balanceOf(file, currency),
      currency,
      status: BookingPaymentStatus.Approved,
      accountType: PaymentAccountType.Unmapped,
      account: isInPoints ? (passengers[0].customerNumber ?? '') : '************1111',
    }),
  );
}
