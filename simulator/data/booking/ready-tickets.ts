import { PaxType } from '../../../src/models/booking/passengers/pax-type';

/** A booking that exists before anybody buys one. Days are counted from today. */
export interface ReadyTicket {
  readonly pnr: string;
  /** The first names and surnames of who travels; a customer's own number goes with them. */
  readonly passengers: readonly (readonly [first: string, last: string, type?: PaxType])[];
  readonly route: readonly [from: string, to: string];
  readonly day: number;
  readonly returnDay?: number;
  /** A code of the fare catalogue. */
  readonly fare: string;
  readonly withInfant?: boolean;
  readonly withDog?: boolean;
  /** Only the price is locked so far. */
  readonly isLocked?: boolean;
}

export const READY_TICKETS: readonly ReadyTicket[] = [
  { pnr: 'PAST22', passengers: [['Giulia', 'Bianchi']], route: ['RMT', 'MC_'], day: -3, fare: 'SBAS' },
  { pnr: 'TODAY2', passengers: [['Giulia', 'Bianchi']], route: ['MC_', 'RMT'], day: 0, fare: 'SBAS' },
  { pnr: 'TMRRW2', passengers: [['Giulia', 'Bianchi']], route: ['RMT', 'NAC'], day: 1, fare: 'TECO' },
  { pnr: 'MNTH22', passengers: [['Giulia', 'Bianchi']], route: ['RMT', 'VSL'], day: 30, fare: 'SLOW' },
  {
    pnr: 'RETRN2',
    passengers: [
      ['Marco', 'Ferri'],
      ['Lucia', 'Ferri'],
      ['Teo', 'Ferri', PaxType.Child],
    ],
    route: ['MC_', 'SMN'],
    day: 10,
    returnDay: 13,
    fare: 'SBAS',
  },
  { pnr: 'PNTS22', passengers: [['Luca', 'Moretti']], route: ['OUE', 'RMT'], day: 8, fare: 'SLYP' },
  { pnr: 'LCKED2', passengers: [['Elena', 'Conti']], route: ['BC_', 'NAC'], day: 20, fare: 'SECO', isLocked: true },
  { pnr: 'BABY22', passengers: [['Paolo', 'Riva']], route: ['NAC', 'RMT'], day: 5, fare: 'SBAS', withInfant: true },
  { pnr: 'DOGGY2', passengers: [['Sara', 'Greco']], route: ['VPN', 'RMT'], day: 6, fare: 'SBAS', withDog: true },
  { pnr: 'GUEST2', passengers: [['Mario', 'Rossi']], route: ['RMT', 'MC_'], day: 2, fare: 'SECO' },
];
