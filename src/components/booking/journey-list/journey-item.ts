import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ItineraryComponent } from '~/components/travel/itinerary/itinerary';
import { TvIcon } from '~/components/ui/tv-icon';
import { UnfoldsDirective } from '~/directives/ui/unfolds';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { parseVM } from '~/models/booking/journeys/journey-item';
import type { JourneyView } from '~/models/booking/journeys/side-view';
import { TransportType } from '~/models/booking/journeys/side-view';
import { Currency } from '~/models/common/currency';
import type { SeaConnectionInfo } from '~/models/reference/content/sea-connections';
import type { Station } from '~/models/reference/station';
import type { ComponentEvent } from '~/models/ui/component-event';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { StationSvc } from '~/services/reference/station-svc';
import { afterPaint } from '~/services/ui/after-paint';
import type { Words } from './journey-texts';
import { describeJourney } from './journey-texts';

/**
 * One train of the list: a button that chooses it, and beside it the switch that opens its itinerary. The label of the
 * button says all that is shown, beginning with the button's own texts as they are seen.
 */
@Component({
  selector: 'journey-item',
  imports: [ItineraryComponent, TvIcon, UnfoldsDirective],
  templateUrl: './journey-item.html',
  styleUrl: './journey-item.css',
})
export class JourneyItemComponent {
  readonly journey = input.required<JourneyView>();
  readonly identity = input.required<BookingIdentity>();
  readonly showRoute = input(false);
  readonly infoBoat = input<SeaConnectionInfo | null>();
  /** The list may rule out a train that could be chosen otherwise. */
  readonly isAllowed = input(true);

  // eslint-disable-next-line @angular-eslint/no-output-native -- no element inside fires a native select event
  readonly select = output<ComponentEvent<JourneyView, JourneyItemComponent>>();

  private readonly translate = inject(TranslateService);
  private readonly stationSvc = inject(StationSvc);
  private readonly priceText = new PriceTextPipe(this.translate);

  protected readonly isOpen = signal(false);
  /** Follows the switch, which answers the tap first. */
  protected readonly isItineraryShown = signal(false);
  protected readonly vm = computed(() => parseVM(this.journey(), this.identity()));
  protected readonly isByBus = computed(() => this.journey().changes.type === TransportType.TrainBus);
  protected readonly route = computed(() => {
    const { dep, arr } = this.journey();
    return this.showRoute() ? `${this.nameOf(dep)} → ${this.nameOf(arr)}` : '';
  });
  protected readonly texts = computed(() =>
    describeJourney(
      { journey: this.journey(), vm: this.vm(), identity: this.identity(), route: this.route() },
      this.words,
    ),
  );

  /** Coupons are no money: what a change of their tickets costs is told in euro, as on the payment page. */
  private readonly currency = computed(() => {
    const { currency } = this.identity();
    return currency === Currency.Carnet ? Currency.Euro : currency;
  });
  private readonly words: Words = {
    text: (key, params) => this.translate.instant(key, params) as string,
    price: (value) => this.priceText.transform(value, this.currency()),
  };

  protected choose(): void {
    this.select.emit({ payload: this.journey(), emitter: this });
  }

  protected toggleItinerary(): void {
    this.isOpen.update((isOpen) => !isOpen);
    afterPaint(() => this.isItineraryShown.set(this.isOpen()));
  }

  /** A port goes by the name of the train station that serves it. */
  private nameOf(station: Station): string {
    const boat = this.infoBoat();
    const hub = boat?.code === station.code ? this.stationSvc.findByCode(boat.stationHub) : undefined;
    return (hub ?? station).name;
  }
}
