import type { AssignCongiuntiSeatsAnswer, AssignCongiuntiSeatsBody } from '../../src/models/api/operation-messages';
import { SeatChangeResult } from '../../src/models/api/operation-messages';
import { ErrorCode } from '../../src/models/api/error-code';
import { BackEndFailure } from '../frame/back-end-failure';
import type { Manager } from '../frame/operations';
import { openToAll } from '../frame/operations';
import type { BookedTrip, BookingFile } from './booking/booking-file';
import { momentOf } from './booking/booking-file';
import { isSameName } from './booking/passengers';
import { seatEverybody } from './booking/seats';
import { ticketsOf } from './booking/ticket/ready-tickets';

const isSeatOf = ({ rides }: BookedTrip, { ride }: { ride: string }) => rides.some(({ key }) => key === ride);

/** Seats that somebody has picked stay as they are. */
function judge(file: BookingFile, trip: BookedTrip): SeatChangeResult {
  if (!trip.fare.basis.kind.flags.includes('reseating')) return SeatChangeResult.NotEligible;
  const isPicked = file.seats.some((seat) => isSeatOf(trip, seat) && seat.isChosen);
  return isPicked ? SeatChangeResult.Failed : SeatChangeResult.Changed;
}

export const operationManager = {
  /** On fares that are sold together, everybody moves to the final seats. Tells the outcome of each journey. */
  AssignCongiuntiSeats: openToAll((body: AssignCongiuntiSeatsBody, { operator }): AssignCongiuntiSeatsAnswer => {
    const tickets = ticketsOf(operator);
    const file = tickets.get(body.PNR);
    const [first] = file?.passengers ?? [];
    if (!file || !isSameName(first.firstName, body.FirstName) || !isSameName(first.lastName, body.LastName))
      throw new BackEndFailure(ErrorCode.DataNotRecognized);
    const Results = file.trips.map((trip) => judge(file, trip));
    const moving = file.trips.filter((_, index) => Results[index] === SeatChangeResult.Changed);
    if (moving.length > 0) {
      const seats = file.seats.filter((seat) => !moving.some((trip) => isSeatOf(trip, seat)));
      // Without its code the booking's old seats count as taken.
      const moved = seatEverybody(operator, { ...file, pnr: '', seats });
      tickets.set(file.pnr, { ...moved, pnr: file.pnr, modified: momentOf(operator, file) + 1 });
    }
    return { Results };
  }),
} satisfies Manager;
