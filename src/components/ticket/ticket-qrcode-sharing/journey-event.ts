import type { TranslateService } from '@ngx-translate/core';
import { TrainNumberParser } from '~/models/booking/journeys/train-number-parser';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { StationClass } from '~/models/reference/station';
import { PaxSeatByTrainPipe } from '~/pipes/ticket/pax-seat-by-train';
import type { CalendarEvent } from '~/services/device/calendar-file';

const seats = new PaxSeatByTrainPipe();

/** What the calendar says about a journey. */
export function createJourneyEvent(
  { pnr, journeyPaxs }: Ticket,
  journey: TicketJourney,
  translate: TranslateService,
  nameStation: (code: string) => string,
): CalendarEvent {
  const say = (key: string) => translate.instant(key) as string;
  const { dep, arr, changes } = journey;
  const numberOf = (ride: (typeof changes.sequence)[number]) => TrainNumberParser.ParseTrainNumber(ride, 'rfiOnly');

  const rides = changes.sequence.map((ride) => {
    const isTrain = ride.stationClass === StationClass.TRAIN;
    const ends = [ride.departureStation, ride.arrivalStation].map(nameStation).join(' - ');
    const places = (isTrain ? (journeyPaxs?.passengers ?? []) : []).map(({ name, surname, passengerNumber }) => {
      const seat = seats.transform(journey, ride.trainNumber, passengerNumber);
      const place = `${say('BOOKING.COMPARTMENT')}: ${seat.compartmentDesignator}, ${say('BOOKING.UNIT')}: ${seat.unitDesignator}`;
      return `${name} ${surname}, ${place}\n`;
    });
    const means = say(isTrain ? 'BOOKING.TRAIN' : 'BOOKING.BUS');
    return `\n${means}: ${numberOf(ride)};\n${say('BOOKING.FROMTO')}: ${ends};\n${places.join('')}`;
  });

  const train = `${say('BOOKING.TRAIN')} ${changes.sequence.map(numberOf).join('+')}`;
  const way = `${say('BOOKING.FROM')} ${dep.name} ${say('BOOKING.TO')} ${arr.name}`;
  return {
    title: `${say('TICKET.TIRVO_TICKET')} ${pnr} - ${train} - ${way}`,
    location: dep.name,
    notes: `${say('TICKET.TICKET_NUMBER')}: ${pnr};\n${rides.join('')}`,
    start: journey.depTime,
    end: journey.arrTime,
  };
}
