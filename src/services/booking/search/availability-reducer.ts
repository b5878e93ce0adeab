import { Injectable, computed, inject } from '@angular/core';
import type { Fare, Journey } from '~/models/api/booking-records';
import { BookingIdentity } from '~/models/booking/booking-identity';
import { upsellFaresByProduct } from '~/models/booking/fares/upsell-fares';
import type { ProductUpsell } from '~/models/booking/fares/upsell-fares';
import { createSideView } from '~/models/booking/journeys/create-side-view';
import type { JourneyReferences } from '~/models/booking/journeys/journey-references';
import type { ResultPrefs } from '~/models/booking/journeys/result-prefs';
import type { TicketFare } from '~/models/booking/rules/journey-amounts';
import { SearchFilter } from '~/models/booking/search/search-filter';
import type { JourneyView, SideView } from '~/models/booking/journeys/side-view';
import type { Ticket } from '~/models/ticket/ticket';
import { StationsStorage } from '~/services/reference/stations-storage';
import { VyxConnectionsSvc } from '~/services/reference/content/vyx-connections-svc';
import { VyxFareGridsSvc } from '~/services/reference/content/vyx-fare-grids-svc';

/** Hands the rules for trains and fares what the operator publishes about stations, connections and fares. */
@Injectable({ providedIn: 'root' })
export class AvailabilityReducer {
  private readonly stationsStorage = inject(StationsStorage);
  private readonly vyxFareGridsSvc = inject(VyxFareGridsSvc);
  private readonly vyxConnectionsSvc = inject(VyxConnectionsSvc);

  /** By code in small letters: a list of trains asks for hundreds. */
  private readonly stations = computed(
    () => new Map(this.stationsStorage.stationsAll_tirvo.map((station) => [station.code.toLowerCase(), station])),
  );

  private readonly references: JourneyReferences = {
    fareGrid: this.vyxFareGridsSvc,
    findStation: (code) => this.stations().get(code.toLowerCase()),
    findConnectionNote: (...trip) => this.vyxConnectionsSvc.getConnectionDescriptions(...trip),
  };

  /** The trains of one side for a session, in the filter's order. The ticket's journey is the one that is changed. */
  createSideView(
    journeys: readonly Journey[],
    identity: BookingIdentity,
    filter?: SearchFilter | null,
    prefs?: ResultPrefs | null,
    ticketJourney: TicketFare | null = null,
  ): SideView {
    const rules = { identity, filter: filter ?? new SearchFilter(), prefs: prefs ?? {}, ticketJourney };
    return createSideView(journeys, rules, this.references);
  }

  /** The journeys of a ticket, at what they cost in the currency that has paid it. */
  createTicketView(
    { bookingRecord, currency }: Pick<Ticket, 'bookingRecord' | 'currency'>,
    changed: TicketFare | null = null,
    prefs: ResultPrefs = {},
  ): SideView {
    return this.createSideView(bookingRecord?.Journeys ?? [], new BookingIdentity({ currency }), null, prefs, changed);
  }

  /** The fares of a train by travel class, the lowest class first. */
  upsellFaresByProduct(view: JourneyView, ticketFare: Fare | null = null): ProductUpsell[] {
    return upsellFaresByProduct(view, ticketFare, this.vyxFareGridsSvc);
  }
}
