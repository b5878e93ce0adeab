import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { ItineraryStop, JourneyView } from '~/models/booking/journeys/side-view';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';

interface Ride {
  readonly isBus: boolean;
  readonly stops: readonly ItineraryStop[];
  /** Of each stop: whether the train is there on a later day than it left. */
  readonly nextDay: readonly (boolean | undefined)[];
}

/** The course of a journey: its one or two rides, where they call, and the change between them. */
@Component({
  selector: 'itinerary',
  imports: [DateFormatPipe, SafeHtmlPipe, SentenceCasePipe, TranslatePipe, TvIcon],
  templateUrl: './itinerary.html',
  styleUrl: './itinerary.css',
})
export class ItineraryComponent {
  readonly datasource = input.required<Pick<JourneyView, 'itinerary' | 'changes' | 'isNonStop' | 'isOneStop'>>();

  protected readonly rides = computed((): Ride[] => {
    const { itinerary } = this.datasource();
    const first = createRide(itinerary.firstSegment, [
      itinerary.firstSegment_hasAfterMidnightDep,
      itinerary.firstSegment_hasAfterMidnightArr,
    ]);
    if (!itinerary.lastSegment) return [first];
    const nextDay = [itinerary.lastSegment_hasAfterMidnightDep, itinerary.lastSegment_hasAfterMidnightArr];
    return [first, createRide(itinerary.lastSegment, nextDay)];
  });
  /** Where the traveller arrives on a later day. */
  protected readonly lateArrival = computed(() =>
    this.datasource().itinerary.hasAfterMidnightArrival ? this.rides().at(-1)?.stops.at(-1)?.station.name : undefined,
  );

  protected readonly summary = computed(() => {
    const { changes, isNonStop, isOneStop } = this.datasource();
    if (changes.num > 0) return [`BOOKING.RESULTS.CHANGES.${changes.num === 1 ? 'one' : 'more'}`];
    const stops = [isNonStop && 'none', isOneStop && 'one', !isNonStop && !isOneStop && 'more'].filter(Boolean);
    return stops.map((count) => `BOOKING.RESULTS.STOPS.${count}`);
  });
}

/** Places that only buses serve are of another class than train stations. */
function createRide(stops: readonly ItineraryStop[], nextDay: Ride['nextDay']): Ride {
  const [from, to] = stops;
  return { isBus: from.station.stationClass !== to.station.stationClass, stops, nextDay };
}
