import { BaseModel } from '~/models/common/base-model';
import type { WalletPassSelection } from './ticket-sharing-config';
import type { Ticket } from './ticket';

/** A passenger on one ride. */
export interface PnrPassDetail {
  readonly departureStationCode: string;
  readonly arrivalStationCode: string;
  readonly passengerName: string;
  readonly passengerSurname: string;
}

/** Asks the wallet-pass service for passes of one ticket. */
export class PnrPassRequest extends BaseModel {
  pnr = '';
  pnrPassRequestDetails: PnrPassDetail[] = [];

  compose(pnr: string, details: readonly PnrPassDetail[]): void {
    this.pnr = pnr;
    this.pnrPassRequestDetails = [...details];
  }
}

/** A pass for each ride of what was chosen. Journeys that the ticket no longer has are left out. */
export function listPassDetails(ticket: Ticket, chosen: readonly WalletPassSelection[]): PnrPassDetail[] {
  return chosen.flatMap(({ key, passenger }) =>
    (ticket.getJourneyByKey(key)?.changes.sequence ?? []).map(({ departureStation, arrivalStation }) => ({
      departureStationCode: departureStation,
      arrivalStationCode: arrivalStation,
      passengerName: passenger.name,
      passengerSurname: passenger.surname,
    })),
  );
}
