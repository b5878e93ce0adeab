import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { LocalDateTime } from '~/models/common/date-helper';
import type { Station } from '~/models/reference/station';
import { DateFormatPipe } from '~/pipes/ui/date-format';

/** One stop. In real time each time stands beside the one that came true. */
@Component({
  selector: 'itinerary-item',
  imports: [DateFormatPipe, TranslatePipe],
  templateUrl: './itinerary-item.html',
  styleUrl: './itinerary-item.css',
  host: { '[class.live]': 'isRealtime()' },
})
export class ItineraryItemComponent {
  readonly isRealtime = input(false);
  /** Of a booked journey, also the time of its arrival. */
  readonly depTime = input<LocalDateTime>();
  readonly arrTime = input<LocalDateTime>();
  readonly actDepTime = input<LocalDateTime>();
  readonly actArrTime = input<LocalDateTime>();
  readonly station = input.required<Pick<Station, 'name'>>();
  readonly actArrPlatform = input<string>();
  /** Where the ride calls on its way from here. */
  readonly legsStations = input<readonly Pick<Station, 'code' | 'name'>[]>();
  readonly isAfterMidnight = input<boolean>();

  protected readonly times = computed(() =>
    [
      { key: 'ARRIVAL', expected: this.arrTime(), actual: this.actArrTime() },
      { key: 'DEPARTURE', expected: this.depTime(), actual: this.actDepTime() },
    ].filter(({ expected }) => expected),
  );
}
