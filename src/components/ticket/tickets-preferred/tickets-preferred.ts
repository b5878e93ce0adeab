import { Component, computed, inject } from '@angular/core';
import type { TicketCardAction } from '~/components/ticket/ticket-card/ticket-card';
import { TicketCardComponent } from '~/components/ticket/ticket-card/ticket-card';
import { TicketOpener } from '~/services/ticket/ticket-opener';
import { TicketPrefSvc } from '~/services/ticket/ticket-pref-svc';

/** The next journey, on Home. */
@Component({
  selector: 'tickets-preferred',
  imports: [TicketCardComponent],
  template: `
    @for (card of next(); track card.ticket.pnr) {
      <ticket-card
        [source]="card.ticket"
        viewMode="nextJourney"
        [canShowRealTime]="true"
        (action)="ticketAction($event)"
      />
    }
  `,
})
export class TicketsPreferredComponent {
  private readonly opener = inject(TicketOpener);
  private readonly ticketsCardData = inject(TicketPrefSvc).notifier;

  protected readonly next = computed(() => this.ticketsCardData()?.slice(0, 1) ?? []);

  protected ticketAction({ payload, emitter }: TicketCardAction): void {
    void this.opener.goToTicketDetail(payload.ticket, emitter);
  }
}
