import type { ManageSSRBody } from '../../../src/models/api/booking-messages';
import { BOATS } from '../../data/booking/ancillaries';
import type { Ride, Trip } from '../../data/booking/timetable';
import { SEA_CONNECTIONS } from '../../data/content-documents';
import { inItaly } from '../../frame/clock';
import { chargeFirst, hasCharge } from './ancillaries';
import type { BookingFile, Charge } from './booking-file';
import { refuse } from './selling';

interface WantedServices {
  readonly SegmentSellKey: string;
  readonly PaxSSRs: readonly Pick<
    ManageSSRBody['Segments'][number]['PaxSSRs'][number],
    'SSRCode' | 'PassengerNumber'
  >[];
}

/** Adds the boat that continues the journey, as the app asks for it after the hold. */
export function addBoats(file: BookingFile, wanted: readonly WantedServices[], created: number): BookingFile {
  const added = wanted.flatMap(({ SegmentSellKey, PaxSSRs }) => {
    const ride = file.trips.flatMap(({ rides }) => rides).find(({ key }) => key === SegmentSellKey);
    return PaxSSRs.map(({ SSRCode, PassengerNumber }): Charge => {
      if (!ride || !boatsFrom(ride).includes(SSRCode) || !file.passengers[PassengerNumber])
        throw refuse(`${SSRCode} can not be added to ${SegmentSellKey}`);
      return { ...chargeFirst(ride, SSRCode, BOATS[SSRCode], created), passenger: PassengerNumber };
    });
  });
  const isAdded = (charge: Charge) =>
    added.some(
      ({ code, ride, passenger }) =>
        charge.code === code && charge.ride.key === ride.key && charge.passenger === passenger,
    );
  return { ...file, charges: [...file.charges.filter((charge) => !isAdded(charge)), ...added] };
}

/** Boats leave by day: an early or a late train misses them. */
export function meetsBoat({ rides }: Pick<Trip, 'rides'>): boolean {
  const hourOf = (moment: number) => inItaly(moment).hour;
  const isHub = (station: string) => SEA_CONNECTIONS.some(({ stationHub }) => stationHub === station);
  const isBoatFirst = isHub(rides[0].from);
  if (isBoatFirst) return hourOf(rides[0].departure) >= 9;
  const arrival = hourOf(rides[rides.length - 1].arrival);
  return arrival >= 5 && arrival < 18;
}

export const missesBoat = ({ trips, charges }: BookingFile): boolean =>
  trips.some((trip) => !meetsBoat(trip) && hasCharge({ charges }, Object.keys(BOATS), trip));

/** The services of the boats that meet the train at either end. */
export const boatsFrom = ({ from, to }: Ride): string[] =>
  SEA_CONNECTIONS.filter(({ stationHub }) => stationHub === from || stationHub === to).map(
    ({ ssrToSell }) => ssrToSell,
  );
