import type { Booking, Journey } from '~/models/api/booking-records';
import { readJourneyPaxs } from '~/models/booking/passengers/read-passengers';
import { DateHelper } from '~/models/common/date-helper';
import { createTicketJourney } from '~/models/ticket/create-ticket-journey';
import { Ticket } from '~/models/ticket/ticket';
import { StationClass } from '~/models/reference/station';
import { createBooking, createFare, createJourney, createStation } from './booking-fixtures';

/** Tickets as the app makes them of bookings, for an adult and a child. */

const STATIONS: Record<string, string> = {
  RMT: 'Roma Termini',
  MC_: 'Milano Centrale',
  VMS: 'Venezia Mestre',
  CRT: 'Cortina d’Ampezzo',
};

const findStation = (code: string) => ({
  ...createStation(code, code === 'CRT' ? StationClass.BUS : StationClass.TRAIN),
  name: STATIONS[code] ?? code,
});

/** A ride of three hours, with seats and a code. */
export function createRide(key: string, codes: string[], departure: Date, changes: Partial<Journey> = {}): Journey {
  const fare = createFare(key, { prices: { ADT: 59.9, CHD: 29.9 } });
  const journey = createJourney(key, codes, fare);
  const [STD, STA] = [0, 189].map((minutes) =>
    DateHelper.DateToJsonItaly(new Date(departure.getTime() + minutes * 60_000)),
  );
  const Segments = journey.Segments.map((segment) => ({
    ...segment,
    STD,
    STA,
    PaxSeats: [0, 1].map((PassengerNumber) => ({
      PassengerNumber,
      CompartmentDesignator: '4',
      UnitDesignator: String(11 + PassengerNumber),
      DepartureStation: segment.DepartureStation,
      ArrivalStation: segment.ArrivalStation,
      IsMultiLegSeat: false,
    })),
  }));
  return { ...journey, Segments, QrCodeData: `${key}*ABC123*GIULIA BIANCHI`, ...changes };
}

export function createBoughtTicket(
  journeys: Journey[],
  booking: Partial<Booking> = {},
  fields: Partial<Ticket> = {},
): Ticket {
  const Booking = { ...createBooking(journeys), IsClosedBooking: false, ...booking };
  const journeyPaxs = readJourneyPaxs(Booking.Passengers ?? []);
  const [journeyOut = null, journeyIn = null] = journeys.map((one) =>
    createTicketJourney(one, journeyPaxs, findStation),
  );
  return new Ticket({
    pnr: 'K7P4XQ',
    contactEmail: 'giulia.bianchi@example.com',
    totalCost: Booking.BookingSum.TotalCost,
    getBookingSource: { Booking },
    journeyPaxs,
    journeyOut,
    journeyIn,
    ...fields,
  });
}
