// STUB
import { Component, input } from '@angular/core';
import type { Passenger } from '~/models/booking/passengers/passengers';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { PaxFullNamePipe } from '~/pipes/ticket/pax-full-name';

@Component({
  selector: 'ticket-seats',
  imports: [PaxFullNamePipe],
  template: `
    @for (pax of journey().paxSeats; track pax.passengerNumber) {
      <p>{{ passengers() | paxFullName: pax.passengerNumber }}</p>
    }
  `,
})
export class TicketSeats {
  readonly journey = input.required<TicketJourney>();
  readonly passengers = input<readonly Passenger[] | undefined>([]);
  readonly showSeatNumber = input(true);
}
