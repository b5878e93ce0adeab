import { ErrorCode } from '../../../src/models/api/error-code';
import { UPGRADED_PRODUCTS } from '../../data/booking/ancillaries';
import type { CoachSeat, TrainSet } from '../../data/booking/coaches';
import { bySimplicity, isSoldAnyway, TRAIN_SETS, TRAVEL_CLASSES } from '../../data/booking/coaches';
import type { Ride, Trip } from '../../data/booking/timetable';
import { BackEndFailure } from '../../frame/back-end-failure';
import type { Operator } from '../../frame/operator';
import type { BookedTrip, BookingFile, Seat } from './booking-file';
import { ticketStore } from './ticket/ticket-store';

/** Who sits where. */

export const isSameSeat = (a: Pick<Seat, 'coach' | 'seat'>, b: Pick<Seat, 'coach' | 'seat'>) =>
  a.coach === b.coach && a.seat === b.seat;

export const trainSetOf = ({ plan }: Pick<Trip, 'plan'>): TrainSet => TRAIN_SETS[plan.trainSet ?? 'RZK'];

export const classOf = ({ fare }: BookedTrip) =>
  TRAVEL_CLASSES[fare.upgrade ? UPGRADED_PRODUCTS[fare.upgrade] : fare.basis.product];

/** The seats on a train that other bookings have. */
export function findTaken(operator: Operator, { pnr }: BookingFile, ride: string): Seat[] {
  const others = [...operator.state.of(ticketStore).values()].filter((ticket) => ticket.pnr !== pnr);
  return others.flatMap(({ seats }) => seats).filter((seat) => seat.ride === ride);
}

export const isFree = (ride: Ride, taken: readonly Seat[]) => (seat: CoachSeat) =>
  !isSoldAnyway(ride.key, seat) && !taken.some((other) => isSameSeat(other, seat));

/** Seats side by side, as far as there are any, at no extra cost. Buses have no numbered seats. */
function pickSeats(operator: Operator, file: BookingFile, trip: BookedTrip, ride: Ride): Seat[] {
  const { from, to, key } = ride;
  const place = (passenger: number, { coach, seat }: { coach: string; seat: string }): Seat => ({
    ride: key,
    passenger,
    coach,
    seat,
    from,
    to,
    isChosen: false,
  });
  if (ride.isBus) return file.passengers.map((_, passenger) => place(passenger, { coach: '', seat: '' }));

  const inClass = trainSetOf(trip).seats.filter(({ travelClass }) => travelClass === classOf(trip));
  const free = inClass.filter(isFree(ride, findTaken(operator, file, key)));
  // Hundreds of tests may buy the same train: it never runs out of seats.
  const choice = free.length < file.passengers.length ? inClass : free;
  const simplestFirst = choice.sort(bySimplicity);
  return file.passengers.map((_, passenger) => place(passenger, simplestFirst[passenger]));
}

/** Gives a seat to everybody who has none yet, and takes those back that belong to no train of the booking. */
export function seatEverybody(operator: Operator, file: BookingFile): BookingFile {
  const seats = file.trips.flatMap((trip) =>
    trip.rides.flatMap((ride) => {
      const given = file.seats.filter((seat) => seat.ride === ride.key);
      return given.length > 0 ? given : pickSeats(operator, file, trip, ride);
    }),
  );
  return { ...file, seats };
}

/** Whether somebody leaves a seat for another one on the way. */
export const hasSeatChange = ({ seats }: BookingFile): boolean =>
  seats.some(({ ride, passenger, to }) =>
    seats.some((next) => next.ride === ride && next.passenger === passenger && next.from === to),
  );

/** A single traveller changes seats half-way where no seat is free from end to end. */
export function splitSeats(file: BookingFile): BookingFile {
  const rides = file.trips
    .filter(({ plan }) => plan.seatChange)
    .flatMap((trip) => trip.rides.map((ride) => ({ ...ride, seats: trainSetOf(trip).seats })));
  const seats = file.seats.flatMap((seat) => {
    const { legs = [], seats: all = [], from, to } = rides.find(({ key }) => key === seat.ride) ?? {};
    const isSplit = seat.from !== from || seat.to !== to;
    if (legs.length < 2 || isSplit) return [seat];
    const change = legs[Math.floor(legs.length / 2)].from;
    const other = all.find((candidate) => candidate.coach === seat.coach && candidate.seat !== seat.seat);
    return [
      { ...seat, to: change },
      { ...seat, seat: other?.seat ?? seat.seat, from: change },
    ];
  });
  return { ...file, seats };
}

/** Moves passengers whose seats were sold in the meantime; who picked a seat keeps to it. */
export function confirmSeats(operator: Operator, file: BookingFile): BookingFile {
  const isLost = (seat: Seat) =>
    seat.coach !== '' && findTaken(operator, file, seat.ride).some((other) => isSameSeat(other, seat));
  const lost = file.seats.filter(isLost);
  if (lost.some(({ isChosen }) => isChosen)) throw new BackEndFailure(ErrorCode.FailedToAssignSeats);
  const rides = new Set(lost.map(({ ride }) => ride));
  return seatEverybody(operator, { ...file, seats: file.seats.filter(({ ride }) => !rides.has(ride)) });
}
