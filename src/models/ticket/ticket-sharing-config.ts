import type { Passenger } from '~/models/booking/passengers/passengers';
import type { Ticket } from './ticket';

/** Which journey of which ticket is shown to the gate, saved and shared. */
export interface TicketSharingConfig {
  readonly ticket: Ticket;
  /** The journey out, not the one back. */
  readonly isOutbound: boolean;
  /** The phone has a wallet. */
  readonly showAddToWallet: boolean;
}

/** What goes into the phone's wallet: a ticket, or the card of the loyalty programme. */
export interface WalletPassConfig {
  /** A ticket unless told otherwise. */
  readonly type?: 'pnr' | 'loyalty';
  readonly ticket?: Ticket | null;
  /** Of the card; whoever is logged in comes first. */
  readonly customerId?: string | null;
}

/** A passenger on a journey whose pass is wanted. */
export interface WalletPassSelection {
  /** The passenger's place on the ticket, from 0. */
  readonly id: number;
  /** The journey's sell key. */
  readonly key: string;
  readonly passenger: Passenger;
}
