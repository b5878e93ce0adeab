import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TvCta } from '~/components/ui/tv-cta';
import { GivesWay } from '~/directives/ui/gives-way';
import type { Fare } from '~/models/api/booking-records';
import type { CatalogueProduct } from '~/models/booking/fares/product-catalogue';
import type { Passenger } from '~/models/booking/passengers/passengers';
import type { SeatGroupRule } from '~/models/booking/seats/seat-records';
import { Currency } from '~/models/common/currency';
import type { Agent } from '~/models/customer/agent';
import { LoyaltyLevelHelper } from '~/models/loyalty/loyalty-level-helper';
import type { ComponentEvent } from '~/models/ui/component-event';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SeatMapFlow } from '~/services/booking/seats/seat-map-flow';

export enum SeatMapActionType {
  ResetSegment = 'reset-segment',
  ResetSegmentExit = 'reset-segment-exit',
  ConfirmSegment = 'confirm-segment',
}

/** Whether and why some seats of the train cost nothing. */
export interface FreeGroupInfo {
  readonly visibilityReason: 'none' | 'Pet' | 'LoyaltyLevel' | 'Fee';
  readonly groupRule: SeatGroupRule | null;
  readonly user: Agent | null;
  readonly productSelected: CatalogueProduct | undefined;
  readonly fare: Fare | undefined;
}

export interface SeatMapAction {
  readonly action: SeatMapActionType;
  /** Of the segment. */
  readonly key: string;
}

/** The foot of the page: what the seats cost, and the two ways on. What stands inside comes above. */
@Component({
  selector: 'seatmap-actions',
  imports: [GivesWay, PriceTextPipe, TranslatePipe, TvCta],
  template: `
    <tv-cta
      [label]="'BOOKING.SEATMAP.BTN_CONFIRM.title' | translate"
      [total]="amountTot() | priceText: euro"
      [disabled]="!canConfirm()"
      [busy]="busy() && canConfirm()"
      (action)="raise(actionType.ConfirmSegment)"
    >
      <ng-content />
      @if (freeSeat(); as free) {
        <p givesWay class="free">{{ free.key | translate: free.words }}</p>
      }
      <button after givesWay type="button" class="discard" (click)="raise(actionType.ResetSegment)">
        {{ 'BOOKING.SEATMAP.BTN_DISCARD.title' | translate }}
        <small>{{
          (areSeatsBooked() ? 'BOOKING.SEATMAP.BTN_DISCARD.keep' : 'BOOKING.SEATMAP.BTN_DISCARD.body') | translate
        }}</small>
      </button>
    </tv-cta>
  `,
  styles: `
    :host {
      display: contents;
    }
    .free {
      margin: var(--tv-1) 0;
      color: var(--tv-muted);
      font: var(--tv-text-small);
    }
    .discard {
      appearance: none;
      inline-size: 100%;
      min-block-size: var(--tv-target);
      padding: 0;
      border: 0;
      background: none;
      color: var(--ion-color-primary);
      font: var(--tv-text-label);
      cursor: pointer;
    }
    small {
      display: block;
      color: var(--tv-muted);
      font: var(--tv-text-small);
    }
  `,
})
export class SeatmapActionsComponent {
  readonly passengers = input.required<readonly Passenger[]>();
  readonly currentSegmentKey = input.required<string>();
  readonly currentFreeGroupInfo = input.required<FreeGroupInfo>();
  /** By the ticket, on a train that it keeps. */
  readonly areSeatsBooked = input(false);
  /** How many passengers stay on their booked seat. */
  readonly seatsKept = input(0);
  /** The back end is still at work on the last choice. */
  readonly busy = input(false);
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- named as the events with a sender are
  readonly onAction = output<ComponentEvent<SeatMapAction, SeatmapActionsComponent>>();

  private readonly seatMapFlow = inject(SeatMapFlow);

  protected readonly actionType = SeatMapActionType;
  protected readonly euro = Currency.Euro;

  /** Once everybody has a seat. */
  protected readonly canConfirm = computed(() => {
    const chosen = this.seatMapFlow.getAssignmentMapBySegment(this.currentSegmentKey()).length;
    return chosen + this.seatsKept() === this.passengers().length;
  });
  /** For all trains. */
  protected readonly amountTot = computed(() => this.seatMapFlow.getAmountTotalByState());
  protected readonly freeSeat = computed(() => {
    const { visibilityReason, user, fare } = this.currentFreeGroupInfo();
    const seatGroup = 'Standard';
    const loyaltyLvl = user ? LoyaltyLevelHelper.AsLabel(user.LoyaltyLevel) : '';
    return {
      none: null,
      Pet: { key: 'BOOKING.SEATMAP.SEAT_FREE.forPet', words: {} },
      LoyaltyLevel: { key: 'BOOKING.SEATMAP.SEAT_FREE.forLoyaltyOverride', words: { loyaltyLvl, seatGroup } },
      Fee: {
        key: 'BOOKING.SEATMAP.SEAT_FREE.forFare',
        words: { fareName: fare?.ClassOfServiceName ?? '', seatGroup },
      },
    }[visibilityReason];
  });

  protected raise(action: SeatMapActionType): void {
    this.onAction.emit({ payload: { action, key: this.currentSegmentKey() }, emitter: this });
  }
}
