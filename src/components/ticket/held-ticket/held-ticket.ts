import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BarcodeComponent } from '~/components/ticket/barcode/barcode';
import { TicketRide } from '~/components/ticket/ticket-ride/ticket-ride';
import { TicketSeats } from '~/components/ticket/ticket-seats/ticket-seats';
import { JourneySide } from '~/models/reference/journey-enums';
import { findSideUnderWay } from '~/models/ticket/ticket-progress';
import { TicketPrefSvc } from '~/services/ticket/ticket-pref-svc';
import { ItalyClock } from '~/services/ui/italy-clock';

/** The next journey with all that the gate asks for, from the device alone: for an app that could not start. */
@Component({
  selector: 'held-ticket',
  imports: [BarcodeComponent, TicketRide, TicketSeats, TranslatePipe],
  template: `
    @if (shown(); as it) {
      <section class="tv-card">
        <h2 class="tv-label">{{ 'HOME.TICKETS_PREFERRED' | translate }}</h2>
        @if (it.showsCode) {
          <barcode [qrData]="it.journey.qrCodeData" />
        }
        <strong class="tv-price">{{ it.ticket.pnr }}</strong>
        <ticket-ride [journey]="it.journey" />
        <ticket-seats
          [journey]="it.journey"
          [passengers]="it.ticket.journeyPaxs?.passengers"
          [showSeatNumber]="!it.ticket.isTicketWithFareLock"
        />
      </section>
    }
  `,
  styles: `
    :host {
      display: block;
      inline-size: 100%;
    }
    section {
      display: grid;
      gap: var(--tv-3);
      margin-inline: 0;
      text-align: start;
    }
    h2,
    strong {
      margin: 0;
      text-align: center;
    }
    strong {
      letter-spacing: 0.12em;
    }
    barcode {
      justify-self: center;
    }
  `,
})
export class HeldTicket {
  private readonly now = inject(ItalyClock).now;
  private readonly cards = inject(TicketPrefSvc).notifier;

  protected readonly shown = computed(() => {
    const tickets = this.cards()?.map((card) => card.ticket) ?? [];
    // One that has arrived may still be open.
    const ticket = tickets.find((one) => findSideUnderWay(one, this.now())) ?? tickets.at(0);
    if (!ticket) return null;
    const isBack = findSideUnderWay(ticket, this.now()) === JourneySide.Inbound;
    const journey = (isBack && ticket.journeyIn) || ticket.journeyOut;
    return journey && { ticket, journey, showsCode: !!journey.qrCodeData && !ticket.isTicketWithFareLock };
  });
}
