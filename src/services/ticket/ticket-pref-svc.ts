import { computed, inject, Injectable, signal } from '@angular/core';
import { catchError, EMPTY, from, lastValueFrom, map, mergeMap, toArray } from 'rxjs';
import type { GetBookingAnswer } from '~/models/api/booking-messages';
import { ErrorApi } from '~/models/api/error-api';
import { DateHelper } from '~/models/common/date-helper';
import type { CustomerPreference, RememberedTicket } from '~/models/customer/customer-preference';
import { StorageKey } from '~/models/device/storage-key';
import { GetBookingRequest } from '~/models/ticket/get-booking-request';
import type { Ticket, TicketCardData } from '~/models/ticket/ticket';
import { findSideUnderWay } from '~/models/ticket/ticket-progress';
import { ApiBase } from '~/services/api/api-base';
import { BookingSvc } from '~/services/booking/booking-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { CustomerPrefsSvc } from '~/services/customer/customer-prefs-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { TicketReducers } from './ticket-reducers';

type Owner = CustomerPreference['customerId'];

/** A remembered ticket as it was read last, under the names that find it. */
interface HeldTicket extends RememberedTicket {
  readonly answer: GetBookingAnswer;
}

interface HeldTickets {
  readonly owner: Owner;
  readonly tickets: readonly HeldTicket[];
}

const GUEST = 'guest';
const MAX_CONCURRENT_DOWNLOAD = 3;
const APART = { useMainSession: false, timeoutRetries: 0 };

/**
 * The tickets that Home shows: the next one of the customer, or those that a guest has bought on this device. They stay
 * on the device as they were read last, and show at once and without a network. Nobody ever sees those of somebody else.
 */
@Injectable({ providedIn: 'root' })
export class TicketPrefSvc {
  private readonly bookingSvc = inject(BookingSvc);
  private readonly ticketReducers = inject(TicketReducers);
  private readonly customerPrefSvc = inject(CustomerPrefsSvc);
  private readonly auth = inject(AuthSvc);
  private readonly storage = inject(KeyValueStore);

  private readonly held = signal<HeldTickets | null>(null);
  private due?: ReturnType<typeof setTimeout>;
  private downloads = 0;

  /** What comes next stands first; null until the device has been asked. */
  readonly notifier = computed((): readonly TicketCardData[] | null => {
    const held = this.held();
    if (!held) return null;
    const tickets = held.owner === this.owner ? held.tickets : [];
    const cards = tickets.flatMap((one) => this.createCard(one) ?? []);
    return this.ticketReducers.orderByDateCard(cards, true, 'beyondNow');
  });

  constructor() {
    void this.storage.get<HeldTickets>(StorageKey.HeldTickets).then((stored) => {
      if (this.held()) return;
      const isReadable = stored?.owner && Array.isArray(stored.tickets);
      this.held.set(isReadable ? { ...stored, tickets: stored.tickets.filter(Boolean) } : this.nothing);
    });
  }

  /** Brings the tickets up to date, after a pause. Of several downloads the last one counts. */
  downloadTickets(delayMSec = 0): void {
    clearTimeout(this.due);
    this.due = setTimeout(() => void this.downloadTicketsRemote().catch(() => undefined), delayMSec);
  }

  /** For what has just been bought. */
  async addToPrefsByBooking(answer: GetBookingAnswer): Promise<void> {
    const { owner } = this;
    const [first] = answer.Booking.Passengers ?? [];
    const ticket = { pnr: answer.Booking.PNR, name: first?.FirstName ?? '', surname: first?.LastName ?? '' };
    const others = owner === GUEST ? await this.findOthers(owner, ticket.pnr) : [];
    await this.customerPrefSvc.saveTicketsByCustomer(owner, [...others, ticket]);
    await this.hold(owner, (tickets) => [...tickets.filter(({ pnr }) => pnr !== ticket.pnr), { ...ticket, answer }]);
  }

  /** One of these that has changed is shown so at once: whoever goes by the old train's time misses the new one. */
  async renewPrefByBooking(answer: GetBookingAnswer): Promise<void> {
    const isSame = ({ pnr }: HeldTicket) => pnr === answer.Booking.PNR;
    if (!this.held()?.tickets.some(isSame)) return;
    await this.hold(this.owner, (tickets) =>
      tickets.map((ticket) => (isSame(ticket) ? { ...ticket, answer } : ticket)),
    );
  }

  async removePrefByPnrInstant(pnr: string): Promise<void> {
    const { owner } = this;
    await this.hold(owner, (tickets) => tickets.filter((ticket) => ticket.pnr !== pnr));
    await this.customerPrefSvc.saveTicketsByCustomer(owner, await this.findOthers(owner, pnr));
  }

  /** Whether the session that the app works in has read the ticket. */
  ticketHasCurrentSession({ getBookingSource: source }: Ticket): boolean {
    return !!source?.Signature && source.Signature === this.auth.currentInfo.Signature;
  }

  /** A record that an older release has left may be of another kind. */
  private createCard({ answer, name, surname }: HeldTicket): TicketCardData | null {
    try {
      const ticket = this.ticketReducers.createTicket(answer, name, surname);
      return ticket && !ticket.isDeleted ? { ticket } : null;
    } catch {
      return null;
    }
  }

  private get owner(): Owner {
    return this.auth.currentInfo.Agent?.CustomerId ?? GUEST;
  }

  private get nothing(): HeldTickets {
    return { owner: this.owner, tickets: [] };
  }

  private async downloadTicketsRemote(): Promise<void> {
    const { owner } = this;
    const download = ++this.downloads;
    const isOutdated = () => download !== this.downloads || owner !== this.owner;

    if (owner !== GUEST) {
      const next = await this.findNextBookingForCustomer();
      // What the phone holds is better than nothing.
      if (next instanceof ErrorApi || isOutdated()) return;
      await this.customerPrefSvc.saveTicketsByCustomer(owner, next);
    }
    const isNobody = owner === GUEST && ApiBase.IsZolvenaCtx();
    const answers = await this.read(isNobody ? [] : await this.customerPrefSvc.findTicketPrefByCustomer(owner));
    // A purchase may have added one meanwhile.
    const remembered = isNobody ? [] : await this.customerPrefSvc.findTicketPrefByCustomer(owner);
    if (isOutdated()) return;

    const closed = new Set(answers.filter(({ answer }) => answer.Booking.IsClosedBooking).map(({ pnr }) => pnr));
    const open = remembered.filter(({ pnr }) => !closed.has(pnr));
    if (closed.size > 0) await this.customerPrefSvc.saveTicketsByCustomer(owner, open);
    await this.hold(owner, (tickets) =>
      open.flatMap(({ pnr }) => [...answers, ...tickets].find((ticket) => ticket.pnr === pnr) ?? []),
    );
  }

  private read(tickets: readonly RememberedTicket[]): Promise<HeldTicket[]> {
    return lastValueFrom(
      from(tickets).pipe(
        mergeMap((ticket) => {
          const request = new GetBookingRequest();
          request.compose(ticket.pnr, ticket.name, ticket.surname);
          return this.bookingSvc.getBooking(request, { useMainSession: false }).pipe(
            map((answer) => ({ ...ticket, answer })),
            catchError(() => EMPTY),
          );
        }, MAX_CONCURRENT_DOWNLOAD),
        toArray(),
      ),
    );
  }

  /** One that has arrived may still be open: it counts only when nothing else is left. */
  private async findNextBookingForCustomer(): Promise<RememberedTicket[] | ErrorApi> {
    const answer = await lastValueFrom(this.bookingSvc.findBooking(0, APART));
    if (answer instanceof ErrorApi) return answer;
    const { Name = '', Surname = '' } = this.bookingSvc.customerInSession ?? {};
    const { active } = this.ticketReducers.reduceTickets(answer, Name, Surname);
    const tickets = this.ticketReducers.orderByDate(
      active.filter(({ isDeleted }) => !isDeleted),
      true,
      'beyondNow',
    );
    const now = DateHelper.NowInItaly();
    const next = tickets.find((ticket) => findSideUnderWay(ticket, now)) ?? tickets.at(0);
    return next ? [{ pnr: next.pnr, name: next.name, surname: next.surname }] : [];
  }

  private async findOthers(owner: Owner, pnr: string): Promise<RememberedTicket[]> {
    return (await this.customerPrefSvc.findTicketPrefByCustomer(owner)).filter((ticket) => ticket.pnr !== pnr);
  }

  /** Not for somebody who has left meanwhile. The session's token is nothing to keep. */
  private async hold(owner: Owner, change: (tickets: readonly HeldTicket[]) => readonly HeldTicket[]): Promise<void> {
    if (owner !== this.owner) return;
    const held = this.held();
    const tickets = change(held?.owner === owner ? held.tickets : []);
    this.held.set({ owner, tickets });
    const withoutToken = tickets.map((ticket) => ({ ...ticket, answer: { ...ticket.answer, Signature: undefined } }));
    await this.storage.set(StorageKey.HeldTickets, { owner, tickets: withoutToken });
  }
}
