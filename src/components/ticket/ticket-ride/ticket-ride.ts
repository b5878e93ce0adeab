// STUB
import { Component, input } from '@angular/core';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { DateFormatPipe } from '~/pipes/ui/date-format';

@Component({
  selector: 'ticket-ride',
  imports: [DateFormatPipe],
  template: `
    <span class="ride-line"
      ><span
        >{{ journey().depTime | dateFormat: 'ddd DD MMM' }} <span class="ride-train">{{ train() }}</span></span
      ></span
    >
    <span class="tv-times"
      ><span>{{ journey().depTime | dateFormat: 'HH:mm' }}</span
      ><span>{{ journey().arrTime | dateFormat: 'HH:mm' }}</span></span
    >
    <span class="ride-ends"
      ><span>{{ journey().dep.name }}</span
      ><span>{{ journey().arr.name }}</span></span
    >
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class TicketRide {
  readonly journey = input.required<TicketJourney>();
  readonly train = input('');
  readonly status = input<unknown>(null);
}
