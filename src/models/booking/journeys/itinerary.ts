import { AppGlobals } from '~/config/app-globals';
import type { Journey, Segment } from '~/models/api/booking-records';
import { TransportType } from './side-view';
import type { ChangeSegment, ItineraryChanges, ItineraryStop, JourneyItinerary } from './side-view';
import { DateHelper } from '~/models/common/date-helper';
import type { LocalDateTime } from '~/models/common/date-helper';
import type { ConnectionNote } from '~/models/reference/content/connection-notes';
import { JourneyPlace } from '~/models/reference/journey-enums';
import { StationClass } from '~/models/reference/station';
import type { Station } from '~/models/reference/station';
import type { JourneyReferences } from './journey-references';
import { readDuration, readTime } from './journey-times';

/** Where a journey leads and where it changes. */

type Ends = Record<'dep' | 'arr', Station>;

const firstLeg = ({ Legs }: Segment) => Legs[0];
const lastLeg = ({ Legs }: Segment) => Legs[Legs.length - 1];

/** A station that the list lacks goes by its code. */
const stationOf = (code: string, { findStation }: JourneyReferences): Station =>
  findStation(code) ?? { code, name: code, stationClass: StationClass.TRAIN };

export function getStationInJourney({ Segments }: Journey, references: JourneyReferences): Ends {
  return {
    dep: stationOf(firstLeg(Segments[0]).DepartureStation, references),
    arr: stationOf(lastLeg(Segments[Segments.length - 1]).ArrivalStation, references),
  };
}

export function getItineraryChanges({ Segments }: Journey, { dep, arr }: Ends): ItineraryChanges {
  const first = describeSegment(Segments[0], dep);
  const last = Segments.length > 1 ? [describeSegment(Segments[Segments.length - 1], arr)] : [];
  return {
    num: Segments.length - 1,
    type: dep.stationClass === arr.stationClass ? TransportType.Train : TransportType.TrainBus,
    sequence: [first, ...last],
  };
}

function describeSegment(segment: Segment, { stationClass }: Station): ChangeSegment {
  return {
    stationClass,
    departureStation: firstLeg(segment).DepartureStation,
    arrivalStation: lastLeg(segment).ArrivalStation,
    trainNumber: Number(segment.TrainNumber),
    trainNumberRFI: Number(segment.RFITrainNumber),
    STD: segment.STD,
    STA: segment.STA,
    segmentKey: segment.SegmentSellKey,
  };
}

/** Of a journey with several changes only the first one. */
export function buildItinerary(journey: Journey, ends: Ends, references: JourneyReferences): JourneyItinerary {
  const [first, second] = journey.Segments;
  const departure = readTime(first.STD);
  const firstSegment = buildSegmentItinerary(first, references);
  const [isFirstDepLate, isFirstArrLate] = firstSegment.map((stop) => isNextDay(departure, stop));
  const itinerary = {
    firstSegment,
    firstSegment_hasAfterMidnightDep: isFirstDepLate,
    firstSegment_hasAfterMidnightArr: isFirstArrLate,
    hasAfterMidnightArrival: isFirstArrLate,
  };
  if (!second) return itinerary;

  const lastSegment = buildSegmentItinerary(second, references);
  const [isLastDepLate, isLastArrLate] = lastSegment.map((stop) => isNextDay(departure, stop));
  const { description = '', subdescription = '' } = getChangeDescriptions(journey, ends, references);
  return {
    ...itinerary,
    change: { duration: readDuration(first.STA, second.STD), shortDesc: description, longDesc: subdescription },
    lastSegment,
    lastSegment_hasAfterMidnightDep: isLastDepLate,
    lastSegment_hasAfterMidnightArr: isLastArrLate,
    hasAfterMidnightArrival: isFirstArrLate || isLastArrLate,
  };
}

const isNextDay = (departure: LocalDateTime, { depTime }: ItineraryStop) =>
  DateHelper.isAfterNextDateMidnight(departure, depTime, AppGlobals.booking.gapForAfterMidnightNextDateMin);

export function buildSegmentItinerary(segment: Segment, references: JourneyReferences): ItineraryStop[] {
  const [start, end] = [firstLeg(segment), lastLeg(segment)];
  return [
    {
      depTime: readTime(segment.STD),
      station: stationOf(start.DepartureStation, references),
      duration: readDuration(start.STD, end.STA),
      trainNumber: segment.TrainNumber,
      legsStations: segment.Legs.slice(0, -1).flatMap(
        // The operator may list a stop without a code.
        ({ ArrivalStation }) => (ArrivalStation && references.findStation(ArrivalStation)) || [],
      ),
    },
    { depTime: readTime(end.STA), station: stationOf(end.ArrivalStation, references) },
  ];
}

/** What the operator tells travellers who change: a bus is looked up from where it leaves, anything else from where the journey ends. */
export function getChangeDescriptions(
  { Segments: [first, second] }: Journey,
  { dep, arr }: Ends,
  { findConnectionNote }: JourneyReferences,
): ConnectionNote {
  const change = firstLeg(second).DepartureStation;
  return dep.stationClass === StationClass.BUS
    ? findConnectionNote(dep.code, JourneyPlace.Departure, change, readTime(first.STD))
    : findConnectionNote(arr.code, JourneyPlace.Arrival, change, readTime(second.STD));
}
