import { booleanAttribute, Component, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import { UnfoldsDirective } from '~/directives/ui/unfolds';
import { Currency } from '~/models/common/currency';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SafeHtmlPipe } from '~/pipes/ui/safe-html';

export interface OfferPrice {
  readonly amount: number;
  /** By default euro. */
  readonly currency?: Currency;
  readonly isTotal?: boolean;
  readonly isPerPerson?: boolean;
}

/** What a traveller gets: an icon and the key of its text, after "BOOKING.ANCILLARY.ProductUpgrade.services.". */
export interface OfferService {
  readonly icon: string;
  readonly key: string;
  /** The key of a second line. */
  readonly note?: string;
}

export const LOUNGE_SERVICES: readonly OfferService[] = [
  { icon: 'catering-dedicato', key: 'LOUNGE_CATERING' },
  { icon: 'armchair', key: 'LOUNGE_RELAX_AREA' },
  { icon: 'wi-fi', key: 'WI_FI' },
  { icon: 'servizi-igenici', key: 'RESERVED_TOILETS' },
];

/** The look of everything that is sold beside the journeys. Fills what it stands in. */
@Component({
  selector: 'ancillary-offer',
  imports: [IonButton, PriceTextPipe, SafeHtmlPipe, TranslatePipe, TvIcon, UnfoldsDirective],
  templateUrl: './ancillary-offer.html',
  styleUrl: './ancillary-offer.css',
  host: { '[class.chosen]': 'isChosen()', '[class.disabled]': 'isDisabled()' },
})
export class AncillaryOffer {
  readonly picture = input.required<string>();
  readonly heading = input.required<string>();
  /** Above the heading. */
  readonly lead = input('');
  /** Markup. With services it stands among them. */
  readonly text = input('');
  readonly price = input<OfferPrice | null>(null);
  /** In place of a price: why there is none. */
  readonly included = input('');
  readonly isChosen = input(false);
  readonly canChange = input(true, { transform: booleanAttribute });
  readonly isDisabled = input(false);
  /** What the services belong to. Without a name there are none. */
  readonly servicesOf = input('');
  readonly services = input<readonly OfferService[]>([]);
  /** Added or removed. */
  readonly toggled = output();

  protected readonly areServicesOpen = signal(false);
  protected readonly euro = Currency.Euro;
}
