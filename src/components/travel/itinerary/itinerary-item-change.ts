import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';

/** Between two rides: how long the traveller waits, and where to go. */
@Component({
  selector: 'itinerary-item-change',
  imports: [TranslatePipe, TvIcon],
  template: `
    <p>
      <tv-icon name="clock" />
      <span
        ><b>{{ duration() }}</b> {{ shortDesc() }}</span
      >
    </p>
    @if (longDesc()) {
      <p><tv-icon name="pointer" /> {{ longDesc() }}</p>
    }
    @if (hasAfterMidnightArrival()) {
      <p>{{ 'BOOKING.ARRIVAL_TIME_NEXT_DAY' | translate: { arrivalStation: arrivalStation() } }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--tv-3);
      border-radius: var(--tv-radius-s);
      background: var(--tv-warning-bg);
    }
    p {
      display: flex;
      gap: var(--tv-1);
      margin: 0;
    }
    tv-icon {
      block-size: 1lh;
    }
    b {
      font-weight: 600;
    }
  `,
})
export class ItineraryItemChangeComponent {
  readonly duration = input<string>();
  readonly shortDesc = input<string>();
  readonly longDesc = input<string>();
  readonly hasAfterMidnightArrival = input(false);
  readonly arrivalStation = input<string>();
}
