import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { RealTimeView } from '~/models/travel/real-time-view';
import { TrainRunningState } from '~/models/travel/real-time-view';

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

/** How a train does: on time, late, arrived. */
@Component({
  selector: 'running-state',
  imports: [TranslatePipe, TvIcon],
  template: `
    <span [class]="'tv-chip ' + look().classes">
      <tv-icon [name]="look().icon" />
      {{ 'REAL_TIME.STATE_' + look().label | translate: { delay: train().delayAmount } }}
    </span>
  `,
})
export class RunningStateView {
  readonly train = input.required<Pick<RealTimeView, 'runningState' | 'delayAmount'>>();

  /** The back end may send other numbers: nobody knows what they mean. */
  protected readonly look = computed(() => STATES[this.train().runningState] ?? STATES[TrainRunningState.WARNING]);
}
