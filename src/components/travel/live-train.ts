import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { startOfDay } from '~/models/common/days';
import type { RealTimeView } from '~/models/travel/real-time-view';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { RunningStateView } from './running-state';

/** One train in short: its number, how it does, and when and where it goes. It fits into a button. */
@Component({
  selector: 'live-train',
  imports: [DateFormatPipe, RunningStateView, TranslatePipe],
  template: `
    <span class="line">
      <span>Tirvo {{ train().trainNumber }}</span>
      <running-state [train]="train()" />
    </span>
    <span class="tv-times">
      <span>{{ train().depTime | dateFormat: 'HH:mm' }}</span>
      <span
        >{{ train().arrTime | dateFormat: 'HH:mm' }}
        @if (arrivesNextDay()) {
          <sup>{{ 'BOOKING.PLUS_ONE' | translate }}</sup>
        }
      </span>
    </span>
    <span class="ends">
      <span>{{ train().depStation.name }}</span>
      <span>{{ train().arrStation.name }}</span>
    </span>
  `,
  styleUrl: '../ticket/ticket-ride/ticket-ride.css',
})
export class LiveTrain {
  readonly train = input.required<RealTimeView>();

  protected readonly arrivesNextDay = computed(() => {
    const { depTime, arrTime } = this.train();
    return depTime !== null && arrTime !== null && startOfDay(arrTime) > startOfDay(depTime);
  });
}
