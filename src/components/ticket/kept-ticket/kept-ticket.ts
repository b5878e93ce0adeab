import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BarcodeComponent } from '~/components/ticket/barcode/barcode';
import { TicketRide } from '~/components/ticket/ticket-ride/ticket-ride';
import { TicketSeats } from '~/components/ticket/ticket-seats/ticket-seats';
import { TvIcon } from '~/components/ui/tv-icon';
import { AdCollapsibleDirective } from '~/directives/ui/ad-collapsible';
import { CommonHelper } from '~/models/common/common-helper';
import { JourneySide } from '~/models/reference/journey-enums';
import { findSideUnderWay } from '~/models/ticket/ticket-progress';
import { KeptTickets } from '~/services/ticket/kept-tickets';
import { ItalyClock } from '~/services/ui/italy-clock';

/** The next journeys with all that the gate asks for, from the device alone: for an app that could not start. */
@Component({
  selector: 'kept-ticket',
  imports: [AdCollapsibleDirective, BarcodeComponent, TicketRide, TicketSeats, TranslatePipe, TvIcon],
  template: `
    @for (it of shown(); track it.ticket.pnr) {
      <section class="tv-card" ad-collapsible [class.ad-collapse-in]="$first">
        <h2 class="tv-fold">
          <button type="button" ad-collapse-toggle>
            {{ $first ? ('HOME.TICKETS_PREFERRED' | translate) : ('TICKET.TICKET' | translate) + ' ' + it.ticket.pnr }}
            <tv-icon name="chevron-down" />
          </button>
        </h2>
        <div content__wrap>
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
        </div>
      </section>
    }
  `,
  styles: `
    :host {
      display: block;
      inline-size: 100%;
    }
    section {
      margin-inline: 0;
      padding-block: var(--tv-2);
      text-align: start;
    }
    section > div {
      display: grid;
      gap: var(--tv-3);
      padding-block: var(--tv-2);
    }
    strong {
      text-align: center;
      letter-spacing: 0.12em;
    }
    barcode {
      justify-self: center;
    }
  `,
})
export class KeptTicket {
  private readonly now = inject(ItalyClock).now;
  private readonly cards = inject(KeptTickets).all;

  protected readonly shown = computed(() => {
    const tickets = this.cards()?.map(({ ticket }) => ({ ticket, side: findSideUnderWay(ticket, this.now()) })) ?? [];
    // One that has arrived may still be open.
    const [ahead, over] = CommonHelper.SplitArrays(tickets, ({ side }) => side !== null);
    return [...ahead, ...over].flatMap(({ ticket, side }) => {
      const journey = (side === JourneySide.Inbound && ticket.journeyIn) || ticket.journeyOut;
      return journey ? { ticket, journey, showsCode: !!journey.qrCodeData && !ticket.isTicketWithFareLock } : [];
    });
  });
}
