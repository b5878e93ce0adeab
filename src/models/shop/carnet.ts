import type { PayingCarnet } from '~/models/ticket/paying-carnet';
import type { Ticket } from '~/models/ticket/ticket';

/** A pack of trips that somebody has bought, with the tickets that it paid. */
export interface Carnet extends PayingCarnet {
  readonly bookings: readonly Ticket[];
}
