import { afterRenderEffect, Component, computed, ElementRef, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvIcon } from '~/components/ui/tv-icon';
import type { Passenger, PassengerSeat } from '~/models/booking/passengers/passengers';
import { findSeatOnTrain } from '~/models/booking/seats/passenger-seats';
import type { SeatMapPolicy } from '~/models/booking/seats/seat-records';
import { Currency } from '~/models/common/currency';
import type { JourneySide } from '~/models/reference/journey-enums';
import type { ComponentEvent } from '~/models/ui/component-event';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SeatMapFlow } from '~/services/booking/seats/seat-map-flow';
import { centreInStrip } from './centre-in-strip';

export interface PassengerSeatRow {
  readonly psg: Passenger;
  readonly seat: PassengerSeat | null;
  /** Seats that the operator gave out by itself are not told. */
  readonly isVisible: boolean;
  /** What the choice costs, or -1 without one. */
  readonly amount: number;
  /** The seat goes with a dog. */
  readonly isFixed: boolean;
}

export interface PassengerChange {
  readonly passengerNumber: number;
  readonly isSeatVisible: boolean;
}

/** The travellers with their seats on the train. The chosen one chooses a seat. */
@Component({
  selector: 'seatmap-passengers',
  imports: [PriceTextPipe, TranslatePipe, TvIcon],
  template: `
    <div class="strip" role="group" [attr.aria-label]="'BOOKING.SEATMAP.TRAVELLERS' | translate">
      @for (row of rows(); track row.psg.passengerNumber) {
        <button
          type="button"
          [attr.aria-pressed]="row.psg.passengerNumber === currentPassengerNumber()"
          [disabled]="row.isFixed"
          (click)="choose(row)"
        >
          <b>{{ row.psg.name }} {{ row.psg.surname }}</b>
          @if (row.isVisible && row.seat; as seat) {
            <span class="place">
              <tv-icon name="wagon" [label]="'BOOKING.SEATMAP.COACH' | translate" />{{ seat.compartmentDesignator }}
              <tv-icon name="seat" [label]="'BOOKING.SEATMAP.SEAT' | translate" />{{ seat.unitDesignator }}
            </span>
            @if (row.amount > -1) {
              <span class="tv-num">
                {{ row.amount === 0 ? ('BOOKING.FREE' | translate) : (row.amount | priceText: euro) }}
              </span>
            }
          } @else {
            <span class="none">{{ 'BOOKING.SEATMAP.AUTO_ASSIGNED' | translate }}</span>
          }
        </button>
      }
    </div>
  `,
  styleUrl: './seatmap-passengers.css',
})
export class SeatmapPassengersComponent {
  readonly passengers = input.required<readonly Passenger[]>();
  readonly currentPassengerNumber = input.required<number>();
  readonly trainNumber = input.required<number>();
  readonly currentSide = input.required<JourneySide>();
  readonly currentSegmentKey = input.required<string>();
  readonly seatMapPolicy = input.required<SeatMapPolicy>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- named as the events with a sender are
  readonly onChangePassenger = output<ComponentEvent<PassengerChange, SeatmapPassengersComponent>>();

  private readonly seatMapFlow = inject(SeatMapFlow);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly euro = Currency.Euro;

  protected readonly rows = computed(() => {
    const { applyPetRule, hidePreAssignedSeat } = this.seatMapPolicy();
    const assignments = this.seatMapFlow.getAssignmentMapBySegment(this.currentSegmentKey());
    return this.passengers().map((psg): PassengerSeatRow => {
      const assignment = assignments.find(({ paxIdx }) => paxIdx === psg.passengerNumber);
      const isFixed = applyPetRule && psg.passengerNumber === 0;
      return {
        psg,
        seat: findSeatOnTrain(psg, this.currentSide(), this.trainNumber()),
        isVisible: isFixed || !hidePreAssignedSeat || !!assignment,
        amount: assignment?.amount ?? -1,
        isFixed,
      };
    });
  });

  constructor() {
    afterRenderEffect({
      read: (onCleanup) => {
        this.currentPassengerNumber();
        this.currentSegmentKey();
        onCleanup(centreInStrip(this.host, '[aria-pressed="true"]'));
      },
    });
  }

  protected choose({ psg, isVisible }: PassengerSeatRow): void {
    const payload = { passengerNumber: psg.passengerNumber, isSeatVisible: isVisible };
    this.onChangePassenger.emit({ payload, emitter: this });
  }
}
