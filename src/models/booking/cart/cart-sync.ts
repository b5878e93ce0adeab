import type { Journey, Segment } from '~/models/api/booking-records';
import { UpgradeMapping } from '~/models/booking/fares/upgrade-mapping';
import { isSameCode } from '~/models/common/is-same-code';
import { StationClass } from '~/models/reference/station';
import type { CartData } from './cart-data';
import type { JourneyPaxs, Passenger, PassengerSeat } from '~/models/booking/passengers/passengers';
import type { ChangeSegment, JourneyView } from '~/models/booking/journeys/side-view';

/** Brings the journeys and seats of a cart in line with the booking that the back end holds. */

/**
 * The cart's journeys as the booking has them: one that has left the booking is none.
 * No answer at all means that the booking has a journey of the cart with other trains: the two don't belong together.
 */
export function matchJourneys(cart: CartData): Pick<CartData, 'journeyOut' | 'journeyIn'> | null {
  const journeyOut = matchJourney(cart, cart.journeyOut, 0);
  const journeyIn = matchJourney(cart, cart.journeyIn, 1);
  return journeyOut === undefined || journeyIn === undefined ? null : { journeyOut, journeyIn };
}

function matchJourney(
  { identity, stateHelper: { journeys } }: CartData,
  view: JourneyView | null,
  position: number,
): JourneyView | null | undefined {
  if (!view) return null;
  // An upgrade may change the sell keys: only its place tells the journey.
  const isUpgrade = identity.isSessionEditJourneyUpgrade();
  const journey = isUpgrade
    ? journeys.at(position)
    : journeys.find(({ JourneySellKey }) => JourneySellKey === view.journeySellKey);
  if (!journey) return null;

  const segment = isUpgrade ? journey.Segments[0] : findSegment(journey, view.segmentKey);
  if (!segment?.Fare) return undefined;
  return {
    ...view,
    pristine: journey,
    fareElected: segment.Fare,
    productUpgradeInfo: UpgradeMapping.getUpgradeInfo(segment.Fare.ClassOfService),
  };
}

/** The passengers with the seats that they have in the booking. */
export function assignSeats(cart: CartData): JourneyPaxs | null {
  const { paxs, journeyOut, journeyIn, stateHelper } = cart;
  if (!paxs) return null;
  let { passengers } = paxs;
  for (const journey of stateHelper.journeys) {
    const view = [journeyIn, journeyOut].find((candidate) => candidate && hasRouteOf(cart, candidate, journey));
    if (!view) continue;
    passengers = passengers.map((passenger) => {
      const { seats, multiLegSegments } = readSeats(passenger, view, journey);
      return view === journeyIn
        ? { ...passenger, seatsIn: seats, segmentsWithMultiLegSeatsIn: multiLegSegments }
        : { ...passenger, seatsOut: seats, segmentsWithMultiLegSeatsOut: multiLegSegments };
    });
  }
  return { ...paxs, passengers };
}

/** Trains don't call at ports: a journey to an island starts or ends at the hub that serves it. */
function hasRouteOf({ seaConnectionInfo: sea }: CartData, view: JourneyView, { Segments }: Journey): boolean {
  const trainStation = (code: string) => (isSameCode(code, sea?.code) ? sea?.stationHub : code);
  return (
    isSameCode(Segments[0].Legs[0].DepartureStation, trainStation(view.dep.code)) &&
    isSameCode(Segments.at(-1)?.Legs.at(-1)?.ArrivalStation, trainStation(view.arr.code))
  );
}

/** Both none on a journey without a train. */
function readSeats({ passengerNumber }: Passenger, { changes }: JourneyView, journey: Journey) {
  const trains = changes.sequence
    .map((change, position) => ({ change, segment: findSegmentOf(change, position, journey) }))
    .filter(({ change }) => change.stationClass === StationClass.TRAIN)
    .map(({ segment }) => ({ key: segment.SegmentSellKey, seats: readSeatsOn(segment, passengerNumber) }));
  if (trains.length === 0) return { seats: null, multiLegSegments: null };
  return {
    seats: trains.map(({ seats }) => seats),
    multiLegSegments: trains.filter(({ seats }) => seats.some((seat) => seat.isMultiLegSeat)).map(({ key }) => key),
  };
}

/** The sequence leaves out the segments between the first and the last, so that positions alone would mislead. */
function findSegmentOf({ segmentKey }: ChangeSegment, position: number, journey: Journey): Segment {
  const { Segments } = journey;
  return findSegment(journey, segmentKey) ?? (position === 0 ? Segments[0] : Segments[Segments.length - 1]);
}

const findSegment = ({ Segments }: Journey, key: string) =>
  Segments.find(({ SegmentSellKey }) => SegmentSellKey === key);

const readSeatsOn = ({ PaxSeats, TrainNumber }: Segment, passengerNumber: number): PassengerSeat[] =>
  (PaxSeats ?? [])
    .filter(({ PassengerNumber }) => PassengerNumber === passengerNumber)
    .map((seat) => ({
      compartmentDesignator: seat.CompartmentDesignator,
      unitDesignator: seat.UnitDesignator,
      trainNumber: TrainNumber,
      isMultiLegSeat: seat.IsMultiLegSeat,
      passengerNumber,
      departureStation: seat.DepartureStation,
      arrivalStation: seat.ArrivalStation,
    }));
