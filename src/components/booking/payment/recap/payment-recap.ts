import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { AncillaryRefundOptRemoverComponent } from '~/components/booking/ancillaries/refund-option-remover';
import type { FareLockAction } from '~/components/booking/fare-lock-notice/fare-lock-view';
import { FareLockViewComponent } from '~/components/booking/fare-lock-notice/fare-lock-view';
import type { Cart } from '~/models/booking/cart/cart';
import type { ChangeSegment, JourneyView } from '~/models/booking/journeys/side-view';
import type { RecapJourney } from '~/models/booking/payment/payment-recap';
import {
  readPaymentLines,
  readPaymentsMade,
  readPaymentTotal,
  readRecapJourneys,
} from '~/models/booking/payment/payment-recap';
import { readSeaCharges } from '~/models/booking/payment/sea-charges';
import { Currency } from '~/models/common/currency';
import { isSameCode } from '~/models/common/is-same-code';
import { ConnectionType } from '~/models/reference/content/sea-connections';
import type { Station } from '~/models/reference/station';
import { StationClass } from '~/models/reference/station';
import type { ComponentEvent } from '~/models/ui/component-event';
import { VyxSeaConnectionsSvc } from '~/services/reference/content/vyx-sea-connections-svc';
import { StationSvc } from '~/services/reference/station-svc';
import type { JourneyBoat } from './payment-journey';
import { PaymentJourney } from './payment-journey';
import { RecapLines } from './recap-lines';

/** The trains of one side, to see who sits where. */
export interface SideTrains {
  readonly isOutBound: boolean;
  readonly trainSegments: readonly ChangeSegment[];
}

/** All that is bought, changed or cancelled, what it costs, and what has been paid of it. */
@Component({
  selector: 'payment-recap',
  imports: [AncillaryRefundOptRemoverComponent, FareLockViewComponent, NgTemplateOutlet, PaymentJourney, RecapLines],
  templateUrl: './payment-recap.html',
  styleUrl: './payment-recap.css',
})
export class PaymentRecap {
  readonly cart = input.required<Cart>();
  /** Shows what has been paid, also where nothing was paid in this session. */
  readonly showPayments = input(false);

  readonly editJourney = output<boolean>();
  readonly itinerary = output<JourneyView>();
  readonly busSeatInfo = output<Event>();
  readonly passengers = output<SideTrains>();
  readonly fareLockRemove = output<ComponentEvent<{ readonly action: FareLockAction }, FareLockViewComponent>>();
  readonly refundOptRemove = output();

  private readonly seaConnections = inject(VyxSeaConnectionsSvc);
  private readonly stationSvc = inject(StationSvc);

  /** A cancellation is shown as it was when it began: each refund changes the booking. */
  private readonly firstCart = linkedSignal<Cart, Cart>({
    source: this.cart,
    computation: (cart, before) => {
      const isSameCancellation = [cart, before?.value].every((one) => one?.identity.isSessionCancelAndRefund());
      return before && isSameCancellation ? before.value : cart;
    },
  });

  protected readonly journeys = computed(() => readRecapJourneys(this.firstCart()));
  protected readonly lines = computed(() => readPaymentLines(this.firstCart()));
  protected readonly total = computed(() => readPaymentTotal(this.cart(), this.firstCart()));
  protected readonly paymentsMade = computed(() => readPaymentsMade(this.cart(), this.showPayments()));
  protected readonly isRefundOptionRemovable = computed(() => {
    const { identity } = this.cart();
    return identity.isSessionBuyTicket(Currency.Euro) || identity.isSessionConfirmFareLock();
  });

  private readonly sea = computed(() => {
    const charges = readSeaCharges(this.firstCart(), this.seaConnections.getSSRCodes());
    const port = charges.code ? this.seaConnections.getInfoBySSR(charges.code) : undefined;
    return port && { charges, port, hub: this.stationSvc.findByCode(port.stationHub)?.name };
  });

  /** Trains end at the hub, whatever port the journey is sold to. */
  protected findBoat({ journey, isOutbound }: RecapJourney): JourneyBoat | null {
    const sea = this.sea();
    if (!sea) return null;
    const { charges, port, hub } = sea;
    const nameOf = ({ code, name }: Station) => (hub && isSameCode(code, port.code) ? hub : name);
    const kind = port.connectionType === ConnectionType.Hydrofoil ? 'HYDROFOIL' : 'FERRY';
    return {
      labelKey: `BOOKING.SEA_CONNECTIONS.BANNER_PRICE_${kind}`,
      amount: isOutbound ? charges.out : charges.in,
      from: nameOf(journey.dep),
      to: nameOf(journey.arr),
    };
  }

  protected showPassengers({ journey, isOutbound }: RecapJourney): void {
    const trainSegments = journey.changes.sequence.filter(({ stationClass }) => stationClass === StationClass.TRAIN);
    this.passengers.emit({ isOutBound: isOutbound, trainSegments });
  }
}
