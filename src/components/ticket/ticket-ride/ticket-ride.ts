import { Component, computed, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { RunningStateView } from '~/components/travel/running-state';
import { StationClass } from '~/models/reference/station';
import type { JourneyRealTime, TicketJourney } from '~/models/ticket/ticket-journey';
import { TrainNumberPipe } from '~/pipes/booking/train-number';
import { DateFormatPipe } from '~/pipes/ui/date-format';

/** When and where a journey of a ticket goes, and how its train does today. It fits into a button. */
@Component({
  selector: 'ticket-ride',
  imports: [DateFormatPipe, IonSpinner, RunningStateView, TrainNumberPipe, TranslatePipe],
  templateUrl: './ticket-ride.html',
  styleUrl: './ticket-ride.css',
})
export class TicketRide {
  readonly journey = input.required<TicketJourney>();
  /** In place of the numbers of its trains. */
  readonly train = input('');
  readonly status = input<JourneyRealTime | null>(null);
  /** The first answer about the train is on its way. */
  readonly isLoading = input(false);

  protected readonly rides = computed(() =>
    this.journey().changes.sequence.map(({ stationClass }, index) => ({
      index,
      means: stationClass === StationClass.BUS ? 'BOOKING.BUS' : 'BOOKING.TRAIN',
    })),
  );
}
