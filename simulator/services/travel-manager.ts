import type {
  RetrieveTirvoRealTimeAnswer,
  RetrieveTirvoRealTimeBody,
  TrainSchedule,
  TrainStop,
} from '../../src/models/api/travel-messages';
import { TrainRunningState } from '../../src/models/travel/real-time-view';
import type { Ride } from '../data/booking/timetable';
import { findRideByNumber, findTrips, hashOf } from '../data/booking/timetable';
import type { TrainEvent } from '../data/booking/train-events';
import { usualEventOf } from '../data/booking/train-events';
import { TRAIN_STATIONS } from '../data/stations';
import { wireDate } from '../frame/clock';
import type { Context, Manager } from '../frame/operations';
import type { Operator } from '../frame/operator';
import { Slot } from '../frame/state';
import { ticketsOf } from './booking/ticket/ready-tickets';
import { belongsTo } from './booking/ticket/ticket-store';
import { trafficSettings, trainEvents } from './traffic';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const PLATFORMS = 20;

const stationName = (code: string) => TRAIN_STATIONS[code]?.name ?? code;

/** Trains leave no earlier than planned, even when they run ahead. */
function listStops({ legs }: Ride, delay: number): (TrainStop & { leaves: number; arrives: number })[] {
  const codes = [legs[0].from, ...legs.map(({ to }) => to)];
  return codes.map((code, index) => {
    const [arrival, departure] = [legs[index - 1]?.arrival, legs[index]?.departure];
    const arrives = arrival === undefined ? -Infinity : arrival + delay;
    const leaves = departure === undefined ? Infinity : departure + Math.max(0, delay);
    return {
      LocationCode: code,
      LocationDescription: stationName(code),
      ...(arrival !== undefined && {
        EstimatedArrivalTime: wireDate(arrival),
        ActualArrivalTime: wireDate(arrives),
      }),
      ...(departure !== undefined && {
        EstimatedDepartureTime: wireDate(departure),
        ActualDepartureTime: wireDate(leaves),
      }),
      arrives,
      leaves,
    };
  });
}

function stateOf(delay: number, hasLeft: boolean): TrainRunningState {
  if (!hasLeft) return TrainRunningState.DEP_DELAY;
  if (delay === 0) return TrainRunningState.IN_TIME;
  return delay > 0 ? TrainRunningState.LATE : TrainRunningState.AHEAD;
}

function toSchedule(ride: Ride, event: Exclude<TrainEvent, 'cancelled'>, now: number): TrainSchedule {
  const minutes = event === 'silent' ? 0 : event;
  const stops = listStops(ride, minutes * MINUTE);
  const next = stops.find(({ arrives }) => arrives > now) ?? stops[stops.length - 1];
  const reported = stops.findLast(({ arrives }) => arrives <= now) ?? stops[0];
  return {
    DepartureDate: wireDate(ride.departure),
    ArrivalDate: wireDate(ride.arrival),
    DepartureStation: ride.from,
    DepartureStationDescription: stationName(ride.from),
    ArrivalStation: ride.to,
    ArrivalStationDescription: stationName(ride.to),
    RfiTrainNumber: ride.number,
    Distruption: {
      LocationCode: reported.LocationCode,
      Warning: event === 'silent',
      RunningState:
        reported.LocationCode === ride.to ? TrainRunningState.ARRIVED : stateOf(minutes, stops[0].leaves <= now),
      DelayAmount: minutes,
    },
    Leg: {
      TrainOrientation: hashOf(ride.number) % 2 === 0 ? 'Carrozza 1 in testa' : 'Carrozza 1 in coda',
      ArrivalStation: next.LocationCode,
      ActualArrivalPlatform: String((hashOf(ride.number + next.LocationCode) % PLATFORMS) + 1),
    },
    Station: stops.map(({ arrives: _, leaves: __, ...stop }) => stop),
  };
}

/** The trains that were found on a route last, by their numbers. */
const trainsOnScreen = new Slot(() => new Map<string, Ride[]>());

/**
 * Trains on different routes share their numbers: the one on the customer's own ticket comes first, then those that
 * somebody has just found on a route. At night yesterday's train may still be on its way.
 */
function findTrains(number: string, { operator, session }: Context): Ride[] {
  const now = operator.clock.now().getTime();
  const customer = session.account.agent?.CustomerId;
  const tickets = [...ticketsOf(operator).values()];
  const today = operator.clock.italy();
  const isOfToday = ({ departure, arrival }: Ride) =>
    departure < today.endOf('day').toMillis() && (departure >= today.startOf('day').toMillis() || arrival + HOUR > now);
  const onTicket = (files: typeof tickets) =>
    files
      .flatMap(({ trips }) => trips.flatMap(({ rides }) => rides))
      .filter((ride) => ride.number === number && isOfToday(ride))
      .slice(0, 1);
  const candidates = [
    () => onTicket(tickets.filter((file) => belongsTo(file, customer))),
    () => (operator.state.of(trainsOnScreen).get(number) ?? []).filter(isOfToday),
    () => onTicket(tickets),
    () =>
      [today.minus({ days: 1 }), today]
        .flatMap((day) => findRideByNumber(number, day, operator.state.of(trafficSettings)) ?? [])
        .filter(isOfToday),
  ];
  for (const find of candidates) {
    const found = find();
    if (found.length > 0) return found;
  }
  return [];
}

/** The trains that are on their way or leave within a few hours. */
function findOnRoute(from: string, to: string, operator: Operator): Ride[] {
  const now = operator.clock.now().getTime();
  const today = operator.clock.italy();
  const found = [today.minus({ days: 1 }), today]
    .flatMap((day) => findTrips(from, to, day, operator.state.of(trafficSettings)))
    .filter(({ plan }) => !plan.suspended)
    .map(({ rides }) => rides[0])
    .filter(({ departure, arrival }) => arrival + HOUR > now && departure - 3 * HOUR < now);
  const onScreen = operator.state.of(trainsOnScreen);
  for (const { number } of found)
    onScreen.set(
      number,
      found.filter((ride) => ride.number === number),
    );
  return found;
}

export const travelManager = {
  /** How one train or the trains of a route run. Who does not run is not in the list. */
  RetrieveTirvoRealTime: (
    { Leg, TrainSchedule: train }: RetrieveTirvoRealTimeBody,
    context: Context,
  ): RetrieveTirvoRealTimeAnswer => {
    const { operator, session } = context;
    const found = train ? findTrains(String(train.TrainNumber), context) : [];
    const onRoute = Leg ? findOnRoute(Leg.DepartureStation ?? '', Leg.ArrivalStation ?? '', operator) : [];
    const events = operator.state.of(trainEvents);
    const now = operator.clock.now().getTime();
    return {
      Signature: session.signature,
      TrainSchedule: [...found, ...onRoute].flatMap((ride) => {
        const event = events.get(ride.key) ?? events.get(ride.number) ?? usualEventOf(ride.number);
        return event !== 'cancelled' ? [toSchedule(ride, event, now)] : [];
      }),
    };
  },
} satisfies Manager;
