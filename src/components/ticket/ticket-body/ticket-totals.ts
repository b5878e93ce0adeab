import { Component, computed, input } from '@angular/core';
import { RecapLines } from '~/components/booking/payment/recap/recap-lines';
import type { Ticket } from '~/models/ticket/ticket';
import type { TicketDisplayConfig } from '~/models/ticket/ticket-display-config';
import { readFareLines, readFeeLines, readNotRefundableLines, readTicketTotal } from '~/models/ticket/ticket-recap';
import { TicketPaymentsSplitCpComponent } from './ticket-payments-split-cp';

/** All prices of a ticket: fees, what is not refunded, how it was paid, and the sum. */
@Component({
  selector: 'ticket-totals',
  imports: [RecapLines, TicketPaymentsSplitCpComponent],
  template: `
    @if (lines().length > 0) {
      <dl class="tv-recap" [recapLines]="lines()"></dl>
    }
    @if (config().showTotalCPSplit) {
      <ticket-payments-split-cp quotationMode="default" [expose]="expose()" [ticket]="ticket()" />
    }
    @if (total(); as total) {
      <dl class="tv-recap" [class.ruled]="lines().length > 0" [recapLines]="[]" [total]="total"></dl>
    }
  `,
  host: { '[class.empty]': '!total() && lines().length === 0' },
  styles: `
    :host {
      display: grid;
      gap: var(--tv-3);
    }
    :host(.empty) {
      display: none;
    }
    .ruled {
      padding-block-start: var(--tv-3);
      border-block-start: 1px solid var(--ion-border-color);
    }
    /* on top of the whole ticket */
    :host(.part) {
      gap: var(--tv-2);
      & dl:not(:last-child) {
        gap: var(--tv-2);
        color: var(--tv-muted);
        font: var(--tv-text-label);
        font-weight: 400;
      }
      & .ruled {
        padding-block-start: 0;
        border: 0;
      }
    }
  `,
})
export class TicketTotals {
  readonly ticket = input.required<Ticket>();
  readonly config = input.required<TicketDisplayConfig>();
  readonly expose = input<'payment' | 'all'>('payment');
  /** Where the journeys don't tell their own price. */
  readonly withFares = input(false);

  protected readonly lines = computed(() => [
    ...(this.withFares() ? readFareLines(this.ticket()) : []),
    ...readFeeLines(this.ticket(), this.config()),
    ...readNotRefundableLines(this.ticket()),
  ]);
  protected readonly total = computed(() => readTicketTotal(this.ticket(), this.config()));
}
