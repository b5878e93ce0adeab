import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';

/** A journey in a recap: which side and day, from when to when and from where to where. What stands inside is its price. */
@Component({
  selector: 'journey-head',
  imports: [DateFormatPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  template: `
    <div class="tv-split">
      <h2 class="tv-label">
        {{ titleKey() | translate | sentenceCase
        }}<span class="tv-muted">, {{ journey().depTime | dateFormat: 'ddd DD MMM' }}</span>
      </h2>
      <ng-content />
    </div>
    <p class="tv-times">
      <span>{{ journey().depTime | dateFormat: 'HH:mm' }}</span>
      <span
        >{{ journey().arrTime | dateFormat: 'HH:mm' }}
        @if (journey().itinerary.hasAfterMidnightArrival) {
          <sup>{{ 'BOOKING.PLUS_ONE' | translate }}</sup>
        }
      </span>
    </p>
    <p class="route">
      {{ from() || journey().dep.name }} <tv-icon name="arrow-right" [label]="'BOOKING.TO' | translate" />
      {{ to() || journey().arr.name }}
    </p>
  `,
  styles: `
    :host {
      display: block;
    }
    h2,
    p {
      margin: 0;
    }
    sup {
      margin-inline-start: 0.15em;
      font: var(--tv-text-label);
    }
    .route {
      font: var(--tv-text-body);
    }
    /* without a price on the other side */
    .tv-split > :only-child {
      margin-inline-start: 0;
    }
  `,
})
export class JourneyHead {
  readonly journey = input.required<JourneyView>();
  readonly titleKey = input.required<string>();
  /** In place of the names of its stations. */
  readonly from = input('');
  readonly to = input('');
}
