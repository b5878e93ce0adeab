import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { TvSheetHeader } from '~/components/ui/tv-sheet-header';
import { Currency } from '~/models/common/currency';
import { PriceTextPipe } from '~/pipes/booking/price-text';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { OpenWindow } from '~/services/ui/overlays/open-window';

export interface SelectSeatConfirmParams {
  readonly seatNumber: string;
  readonly seatCost?: number;
  readonly currency?: Currency;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    SelectSeatConfirmContent: SelectSeatConfirmParams;
  }
  interface WindowResults {
    SelectSeatConfirmContent: boolean;
  }
}

/** Asks whether the traveller wants the seat that was tapped. Closes with true when it is so. */
@Component({
  selector: 'select-seat-confirm',
  imports: [IonButton, PriceTextPipe, SentenceCasePipe, TranslatePipe, TvSheetHeader],
  template: `
    <div class="tv-modal-body select-seat-confirm-modal" [class.hasCost]="showSeatCost()">
      <tv-sheet-header
        [heading]="('BOOKING.SELECT_SEAT.SELECT_TITLE' | translate) + ': ' + params().seatNumber"
        (closed)="dismiss(false)"
      />
      @if (showSeatCost()) {
        <p>
          {{ 'BOOKING.SELECT_SEAT.CHANGE_SEAT_FEE' | translate }}:
          <span class="tv-price">{{ params().seatCost ?? 0 | priceText: params().currency ?? euro }}</span>
        </p>
      }
      <ion-button expand="block" (click)="dismiss(true)">
        {{ 'ACTIONS.CONFIRM' | translate | sentenceCase }}
      </ion-button>
      <ion-button expand="block" fill="outline" (click)="dismiss(false)">
        {{ 'ACTIONS.CANCEL' | translate | sentenceCase }}
      </ion-button>
    </div>
  `,
  styles: `
    p {
      margin: 0 0 var(--tv-4);
      font: var(--tv-text-body);
    }
    ion-button {
      margin: var(--tv-2) 0 0;
    }
  `,
})
export class SelectSeatConfirmContent {
  readonly params = input.required<SelectSeatConfirmParams>();

  private readonly window = inject<OpenWindow<boolean>>(OpenWindow);

  protected readonly euro = Currency.Euro;
  protected readonly showSeatCost = computed(() => (this.params().seatCost ?? 0) > 0);

  protected dismiss(isWanted: boolean): void {
    void this.window.close(isWanted);
  }
}
