import { Component, computed, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { StationClass } from '~/models/reference/station';
import type { JourneyRealTime, TicketJourney } from '~/models/ticket/ticket-journey';
import { TrainRunningState } from '~/models/travel/real-time-view';
import { TrainNumberPipe } from '~/pipes/booking/train-number';
import { DateFormatPipe } from '~/pipes/ui/date-format';

interface StateLook {
  readonly label: string;
  readonly classes: string;
  readonly icon: string;
}

const STATES: Readonly<Record<TrainRunningState, StateLook>> = {
  [TrainRunningState.IN_TIME]: { label: 'IN_TIME', classes: 'train-in-time tv-chip-success', icon: 'success' },
  [TrainRunningState.AHEAD]: { label: 'AHEAD', classes: 'train-in-time tv-chip-success', icon: 'success' },
  [TrainRunningState.LATE]: { label: 'LATE', classes: 'train-delay tv-chip-warning', icon: 'clock' },
  [TrainRunningState.DEP_DELAY]: { label: 'DEP_DELAY', classes: 'train-in-station', icon: 'clock' },
  [TrainRunningState.ARRIVED]: { label: 'ARRIVED', classes: 'train-arrived tv-chip-success', icon: 'check' },
  [TrainRunningState.WARNING]: { label: 'NOT_UPDATED', classes: 'train-not-updated', icon: 'info' },
};

/** When and where a journey of a ticket goes, and how its train does today. It fits into a button. */
@Component({
  selector: 'ticket-ride',
  imports: [DateFormatPipe, IonSpinner, TrainNumberPipe, TranslatePipe, TvIcon],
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
  protected readonly state = computed(() => {
    const status = this.status();
    return status && STATES[status.runningState];
  });
}
