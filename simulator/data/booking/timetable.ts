import { DateTime } from 'luxon';
import { StationClass } from '../../../src/models/reference/station';
import { inItaly } from '../../frame/clock';
import { CONNECTIONS } from '../connections';
import { CONNECTED_PLACES, LINES, METROPOLITAN_AREAS, TRAIN_STATIONS } from '../stations';
import type { TrainPlan } from './day-plan';
import { DAY_PLAN, EVERY_FARE, RESTING } from './day-plan';

/** How many trains run, and whether each sells every fare. Tests of long answers turn both up. */
export interface TrafficSettings {
  perDay: number;
  everyFare: boolean;
}

export const usualTraffic = (): TrafficSettings => ({ perDay: DAY_PLAN.length, everyFare: false });

export interface Leg {
  readonly from: string;
  readonly to: string;
  readonly departure: number;
  readonly arrival: number;
}

/** The ride on one train or bus; times in milliseconds. */
export interface Ride extends Leg {
  readonly key: string;
  readonly number: string;
  readonly isBus: boolean;
  readonly legs: readonly Leg[];
}

export interface Trip {
  readonly key: string;
  readonly rides: readonly Ride[];
  readonly plan: TrainPlan;
}

const MINUTE = 60_000;
const FIRST_DEPARTURE = 5 * 60 + 40;
/** Late enough to arrive after midnight. */
const LAST_DEPARTURE = 23 * 60 + 35;
const MINUTES_TO_CHANGE = 25;
const MINUTES_PER_STOP = 5;
const TRAIN = { kmPerMinute: 2.9, extraMinutes: 8 };
const BUS = { kmPerMinute: 1, extraMinutes: 5 };

/** Always the same number for the same text: what looks like chance stays as it is. */
export function hashOf(text: string): number {
  let hash = 2166136261;
  for (const character of text) hash = Math.imul(hash ^ character.charCodeAt(0), 16777619) >>> 0;
  return hash;
}

export function distanceInKm(from: string, to: string): number {
  const [a, b] = [from, to].map((code) => TRAIN_STATIONS[code] ?? CONNECTED_PLACES[code]);
  const kmPerDegree = 111.2;
  const east = (a.long - b.long) * Math.cos((a.lat * Math.PI) / 180);
  return Math.hypot(a.lat - b.lat, east) * kmPerDegree;
}

/** The stations between two others, in travel order, evenly thinned out to the number at which the train calls. */
function stationsBetween(from: string, to: string, calls: number): string[] {
  const line = LINES.find((stations) => stations.includes(from) && stations.includes(to)) ?? [];
  const [start, end] = [line.indexOf(from), line.indexOf(to)];
  const between = line.slice(Math.min(start, end) + 1, Math.max(start, end));
  if (start > end) between.reverse();
  const count = Math.min(calls, between.length);
  return Array.from({ length: count }, (_, index) => between[Math.floor(((index + 0.5) * between.length) / count)]);
}

/** The trains of one journey never share a number. */
const BUS_SERIES = 7000;
const numberOf = (from: string, to: string, slot: number, isSecondTrain: boolean) =>
  String((isSecondTrain ? 6000 : 8000) + (hashOf(from + to) % (isSecondTrain ? 9 : 19)) * 100 + slot);

function createRide(
  from: string,
  to: string,
  departure: number,
  slot: number,
  calls: number,
  isSecondTrain = false,
): Ride {
  const isBus = !(from in TRAIN_STATIONS && to in TRAIN_STATIONS);
  const stations = [from, ...(isBus ? [] : stationsBetween(from, to, calls)), to];
  const { kmPerMinute, extraMinutes } = isBus ? BUS : TRAIN;
  const minutes = distanceInKm(from, to) / kmPerMinute + extraMinutes + (stations.length - 2) * MINUTES_PER_STOP;
  const minutesPerLeg = Math.round(minutes / (stations.length - 1));
  const legs = stations.slice(1).map((station, index) => ({
    from: stations[index],
    to: station,
    departure: departure + index * minutesPerLeg * MINUTE,
    arrival: departure + ((index + 1) * minutesPerLeg - (index < stations.length - 2 ? 2 : 0)) * MINUTE,
  }));
  const number = isBus ? String(BUS_SERIES + slot) : numberOf(from, to, slot, isSecondTrain);
  const time = inItaly(departure).toFormat('yyyyMMddHHmm');
  return {
    key: `${number}.${time}.${from}.${to}`,
    number,
    from,
    to,
    departure,
    arrival: legs[legs.length - 1].arrival,
    isBus,
    legs,
  };
}

/** One of the day's trains between two stations, with the bus to or from a place without trains. */
function createTrip(from: string, to: string, day: DateTime, slot: number, traffic: TrafficSettings): Trip {
  const plan = traffic.everyFare ? EVERY_FARE : DAY_PLAN[slot % DAY_PLAN.length];
  const gap = (LAST_DEPARTURE - FIRST_DEPARTURE) / Math.max(1, traffic.perDay - 1);
  const isLast = slot === traffic.perDay - 1;
  const variation = isLast ? 0 : (hashOf(`${from}${to}${slot}`) % 100) / 200;
  const minutes = Math.floor(FIRST_DEPARTURE + (slot + variation) * gap);
  const start = day.set({ hour: Math.floor(minutes / 60), minute: minutes % 60, second: 0, millisecond: 0 }).toMillis();

  const hubs = [CONNECTED_PLACES[from]?.hub, CONNECTED_PLACES[to]?.hub].filter((hub) => hub !== undefined);
  const changesTrain = plan.hasChange === true && hubs.length === 0;
  const changes = changesTrain ? stationsBetween(from, to, 1) : hubs;
  const stations = [from, ...changes, to];
  const rides: Ride[] = [];
  for (const [index, station] of stations.slice(1).entries()) {
    const departure = (rides.at(-1)?.arrival ?? start) + (rides.length > 0 ? MINUTES_TO_CHANGE * MINUTE : 0);
    rides.push(createRide(stations[index], station, departure, slot, plan.stops, changesTrain && index > 0));
  }
  return { key: rides.map(({ key }) => key).join('+'), rides, plan };
}

const stationsOf = (code: string) => METROPOLITAN_AREAS[code]?.stations ?? [code];

/** Boats are sold with trains to their hub, never as a destination of trains. */
const isServed = (from: string, to: string) =>
  CONNECTIONS.get(from)?.has(to) === true &&
  [from, to].every((code) => CONNECTED_PLACES[code]?.stationClass !== StationClass.BOAT);

export const isKnownStation = (code: string): boolean => CONNECTIONS.has(code);

const restsOn = (day: DateTime, ...stations: string[]) =>
  day.weekday === RESTING.weekday && stations.includes(RESTING.station);

/** The trips of a day in the order of their departure; those of a metropolitan area use all its stations in turn. */
export function findTrips(from: string, to: string, day: DateTime, traffic: TrafficSettings): Trip[] {
  const pairs = stationsOf(from)
    .flatMap((departure) => stationsOf(to).map((arrival) => [departure, arrival] as const))
    .filter(([departure, arrival]) => isServed(departure, arrival));
  if (pairs.length === 0 || restsOn(day, from, to)) return [];
  return Array.from({ length: traffic.perDay }, (_, slot) =>
    createTrip(...pairs[slot % pairs.length], day, slot, traffic),
  );
}

/** The trip that a sell key names, unless no such train was ever on sale. */
export function findTripByKey(key: string, traffic: TrafficSettings): Trip | undefined {
  const [, number, date, from] = /^(\d{4})\.(\d{8})\d{4}\.(\w+)\./.exec(key) ?? [];
  const to = key.split('.').at(-1) ?? '';
  const slot = Number(number) % 100;
  const day = DateTime.fromFormat(date ?? '', 'yyyyMMdd', { zone: 'Europe/Rome' });
  if (!day.isValid || !isServed(from, to) || slot >= traffic.perDay) return undefined;
  const trip = createTrip(from, to, day, slot, traffic);
  return trip.key === key ? trip : undefined;
}

/** A train with this number that runs straight from one station to another. Several do: the app only names one. */
export function findRideByNumber(number: string, day: DateTime, traffic: TrafficSettings): Ride | undefined {
  const slot = Number(number) % 100;
  if (slot >= traffic.perDay) return undefined;
  for (const from of Object.keys(TRAIN_STATIONS)) {
    for (const to of Object.keys(TRAIN_STATIONS)) {
      if (!isServed(from, to) || numberOf(from, to, slot, false) !== number || restsOn(day, from, to)) continue;
      const ride = createTrip(from, to, day, slot, traffic).rides.find((candidate) => candidate.number === number);
      if (ride) return ride;
    }
  }
  return undefined;
}
