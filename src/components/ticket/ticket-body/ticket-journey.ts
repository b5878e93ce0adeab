import { LowerCasePipe, NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TicketQrcodeSharingComponent } from '~/components/ticket/ticket-qrcode-sharing/ticket-qrcode-sharing';
import { TicketRide } from '~/components/ticket/ticket-ride/ticket-ride';
import { TicketSeats } from '~/components/ticket/ticket-seats/ticket-seats';
import { UberSelectorComponent } from '~/components/travel/uber-selector/uber-selector';
import { TvIcon } from '~/components/ui/tv-icon';
import { UnfoldsDirective } from '~/directives/ui/unfolds';
import { Currency } from '~/models/common/currency';
import { DateHelper } from '~/models/common/date-helper';
import { StationClass } from '~/models/reference/station';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketDisplayConfig } from '~/models/ticket/ticket-display-config';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { PayingPaxCountPipe } from '~/pipes/booking/paying-pax-count';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { TrainNumberPipe } from '~/pipes/booking/train-number';
import { DateFormatPipe } from '~/pipes/ui/date-format';
import { TrainNews } from '~/services/ticket/train-news';
import { ItalyClock } from '~/services/ui/italy-clock';

/** One journey of a ticket: its code, who sits where, and what can still be done with it. */
@Component({
  selector: 'ticket-journey',
  imports: [
    DateFormatPipe,
    LowerCasePipe,
    NgTemplateOutlet,
    PayingPaxCountPipe,
    PriceTextPipe,
    TicketQrcodeSharingComponent,
    TicketRide,
    TicketSeats,
    TrainNumberPipe,
    TranslatePipe,
    TvIcon,
    UberSelectorComponent,
    UnfoldsDirective,
  ],
  templateUrl: './ticket-journey.html',
  styleUrl: './ticket-journey.css',
  host: { '[class.folded-in]': 'isFoldedIn()' },
})
export class TicketJourneyView {
  readonly ticket = input.required<Ticket>();
  readonly journey = input.required<TicketJourney>();
  readonly config = input.required<TicketDisplayConfig>();
  readonly showAddToWallet = input(false);
  readonly opensPassSelector = input(false);

  readonly operation = output<TicketOperation>();
  readonly itinerary = output();

  private readonly now = inject(ItalyClock).now;
  private readonly trainNews = inject(TrainNews);

  protected readonly actionType = TicketOperation;
  protected readonly isOpen = signal(false);

  /** What Home or the list shows of its train. */
  protected readonly status = computed(() => this.trainNews.statusOf(this.journey()));

  /** One part of a ticket that shows its own code and total. */
  protected readonly isFoldedIn = computed(() => this.config().bigTotalOnTop);
  protected readonly isOutBound = computed(() => this.journey() === this.ticket().journeyOut);
  protected readonly isToday = computed(() => {
    const day = (date: Date) => DateHelper.DateToFormat(date, 'DD/MM/YYYY');
    return !this.ticket().isClosed && day(this.journey().depTime) === day(this.now());
  });
  protected readonly showActions = computed(() => this.config().showEditActions && !this.ticket().isClosed);
  protected readonly canEditJrn = computed(() =>
    this.isOutBound() ? this.config().canEditJrn_OUT : this.config().canEditJrn_IN,
  );
  protected readonly canCancel = computed(() =>
    this.isOutBound() ? this.config().canCancel_OUT : this.config().canCancel_IN,
  );
  /** A boat is not given back alone, and a single journey is the whole ticket. */
  protected readonly isCancelledAlone = computed(
    () => !this.ticket().hasSeaConnection && this.ticket().getJourneys().length > 1,
  );
  protected readonly hasPrice = computed(() => this.ticket().currency === Currency.Euro);
  protected readonly isPaidByCarnet = computed(() => this.ticket().currency === Currency.Carnet);
  /** A carnet has no fare to speak of: its name alone stands beside the product's. */
  protected readonly productName = computed(() => {
    const { productDisplayName = '', fareDisplayName } = this.journey();
    return this.isPaidByCarnet() ? `${productDisplayName} - ${fareDisplayName}` : productDisplayName;
  });
  protected readonly sharingConfig = computed(() => {
    const ticket = this.ticket();
    if (this.config().showAsTotalDeleted || ticket.isTicketWithFareLock) return null;
    return { ticket, isOutbound: this.isOutBound(), showAddToWallet: this.showAddToWallet() };
  });
  protected readonly rides = computed(() => {
    const { num, sequence } = this.journey().changes;
    return sequence.map(({ stationClass }) => ({
      isTrain: num === 0 || stationClass === StationClass.TRAIN,
      isBus: num > 0 && stationClass === StationClass.BUS,
    }));
  });
  protected readonly euro = Currency.Euro;
}
