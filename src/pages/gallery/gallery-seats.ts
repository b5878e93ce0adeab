import { Component, signal } from '@angular/core';
import { of } from 'rxjs';
import { SeatmapAccessCardComponent } from '~/components/booking/seats/seatmap-access-card';
import { SeatmapCompartmentsComponent } from '~/components/booking/seats/seatmap-compartments';
import { SeatmapMapLayoutComponent } from '~/components/booking/seats/seatmap-map-layout';
import { SeatmapPassengersComponent } from '~/components/booking/seats/seatmap-passengers';
import type { Passenger, PassengerSeat } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';
import type { SeatAssignment, SeatAvailabilityResponse } from '~/models/booking/seats/seat-records';
import { SeatAvailability, SeatGroupClass, SeatGroupIcon } from '~/models/booking/seats/seat-vocabulary';
import { JourneySide } from '~/models/reference/journey-enums';
import { SeatMapFlow } from '~/services/booking/seats/seat-map-flow';
import { SeatOffers } from '~/services/booking/seats/seat-offers';

const { HeldForThisSession, Open, Reserved } = SeatAvailability;
const STATES = [HeldForThisSession, HeldForThisSession, Open, Open, Reserved];

const drawSeat = (number: number) => `
  <a class="seat" href="${number}"><g transform="translate(${number * 51 - 35},8)">
    <rect class="hit" x="-1.5" y="-1.5" width="51" height="51" />
    <path class="frame" d="M2.5 14a3.5 3.5 0 0 1 7 0h29a3.5 3.5 0 0 1 7 0v24a8 8 0 0 1-8 8h-27a8 8 0 0 1-8-8z" />
    <rect class="cushion" x="8" y="3" width="32" height="33" rx="8" />
    <path class="star" d="m24 37.6 1.3 2.5 2.8.4-2 2 .4 2.8-2.5-1.3-2.5 1.3.5-2.8-2-2 2.7-.4z" />
    <text x="24" y="25">${number}</text>
  </g></a>`;

const seatOf = (passengerNumber: number): PassengerSeat => ({
  compartmentDesignator: '6',
  unitDesignator: String(passengerNumber + 1),
  trainNumber: '9912',
  isMultiLegSeat: false,
  passengerNumber,
  departureStation: 'RMT',
  arrivalStation: 'MC_',
});
const chosen = [0, 1].map((paxIdx): SeatAssignment => ({
  paxIdx,
  amount: 5 * paxIdx,
  seat: seatOf(paxIdx),
  asPet: false,
  commitTS: 0,
}));

/** A train on which two of three travellers have a seat. */
const seatMapFlow = {
  initFlow: () => undefined,
  updateSessionCart: () => undefined,
  hasSeatsAssigned: () => true,
  getAssignedDetailsFromState: () => ({ assignments: chosen, sum: 5 }),
  getAssignmentMapBySegment: () => chosen,
};
const seatOffers = {
  flushCache: () => undefined,
  sessionCart: signal(null),
  areSeatAvailabilityCached: false,
  getSeatAvailabilityAllSides: () => of({ outbound: [{}], inbound: null }),
  getSeatsInfoBySegment: () => null,
  isEditSession: () => false,
  getPaxNumberAssignedInBooking: () => -1,
  getSeatPriceByPax: (_: number, { unitDesignator }: PassengerSeat) => (unitDesignator === '3' ? 5 : 0),
  getGroupRuleByCode: (group: number) =>
    group === 3
      ? { code: '3', description: SeatGroupIcon.Premium, css: SeatGroupClass.Premium }
      : { code: '1', description: SeatGroupIcon.Standard, css: SeatGroupClass.Standard },
};

/** The way to the seats, and the parts of their page. */
@Component({
  selector: 'gallery-seats',
  imports: [
    SeatmapAccessCardComponent,
    SeatmapCompartmentsComponent,
    SeatmapMapLayoutComponent,
    SeatmapPassengersComponent,
  ],
  providers: [
    { provide: SeatMapFlow, useValue: seatMapFlow },
    { provide: SeatOffers, useValue: seatOffers },
  ],
  template: `
    <h2 class="tv-section-title">Seats</h2>
    <seatmap-access-card />
    <seatmap-passengers
      [passengers]="passengers"
      [currentPassengerNumber]="current()"
      [trainNumber]="9912"
      [currentSide]="side"
      currentSegmentKey="OUT"
      [seatMapPolicy]="policy"
      (onChangePassenger)="current.set($event.payload.passengerNumber)"
    />
    <seatmap-map-layout
      [seatMapSVG]="drawing"
      currentCompartmentDesignator="6"
      [currentSeatsAvailability]="answer"
      [currentTrainSegment]="{ segmentKey: 'OUT' }"
      [currentPassengerNumber]="current()"
      [currentAssignedByMap]="chosen"
      [seatMapPolicy]="policy"
    />
    <seatmap-compartments
      [currentCompartmentDesignator]="coach()"
      [currentSeatsAvailability]="answer"
      travelClassCode="Y"
      (onChangeCompartment)="coach.set($event.payload.compartmentDesignator)"
    />
  `,
})
export class GallerySeats {
  protected readonly side = JourneySide.Outbound;
  protected readonly policy = { hidePreAssignedSeat: true, applyPetRule: false };
  protected readonly chosen = chosen;
  protected readonly current = signal(0);
  protected readonly coach = signal('6');
  protected readonly drawing = `<svg viewBox="0 0 288 64"><g id="Posti">${[1, 2, 3, 4, 5].map(drawSeat).join('')}</g></svg>`;
  protected readonly passengers = ['Giulia', 'Marco', 'Sofia'].map(
    (name, passengerNumber) =>
      ({
        name,
        surname: 'Bianchi',
        paxType: PaxType.Adult,
        passengerNumber,
        seatsOut: [[seatOf(passengerNumber)]],
      }) as unknown as Passenger,
  );
  protected readonly answer: SeatAvailabilityResponse = {
    Equipment: {
      EquipmentType: 'RZK',
      EquipmentTypeSuffix: null,
      Compartments: ['5', '6', '7', '8'].map((CompartmentDesignator) => ({
        CompartmentDesignator,
        Seats: STATES.map((state, index) => ({
          SeatDesignator: String(index + 1),
          SeatAvailability: CompartmentDesignator === '7' ? Reserved : state,
          Assignable: true,
          TravelClassCode: 'Y',
          SeatGroup: index + 1,
        })),
      })),
    },
  };
}
