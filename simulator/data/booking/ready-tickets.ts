import { PaxType } from '../../../src/models/booking/passengers/pax-type';
import type { TrainEvent } from './train-events';

type Name = readonly [first: string, last: string, type?: PaxType];

/** A booking that exists before anybody buys one. */
export interface ReadyTicket {
  readonly pnr: string;
  /** Who travels; a customer's own number goes with the name. */
  readonly passengers: readonly Name[];
  /** The customer who bought it, unless that is the first passenger. */
  readonly buyer?: Name;
  readonly route: readonly [from: string, to: string];
  /** Days from today. */
  readonly day: number;
  readonly returnDay?: number;
  /** In place of a day: it leaves in about so many hours, or has left when below 0. */
  readonly hours?: number;
  /** What happens to its first train. */
  readonly event?: TrainEvent;
  /** A code of the fare catalogue. */
  readonly fare: string;
  /** The fare has been given up since: the app's catalogue does not have it. */
  readonly isFareGone?: boolean;
  readonly withInfant?: boolean;
  readonly withDog?: boolean;
  /** The service code of a boat that goes on from the train. */
  readonly boat?: string;
  /** The train to the bus was never booked. */
  readonly isBusOnly?: boolean;
  /** Only the price is locked so far. */
  readonly isLocked?: boolean;
  readonly isCancelled?: boolean;
  readonly specialTypes?: readonly string[];
  /** Beside a card: cents from a voucher, or points that stand for cents. */
  readonly voucher?: number;
  readonly points?: number;
  /** The travel pack that paid it. */
  readonly carnet?: string;
}

const GIULIA: Name = ['Giulia', 'Bianchi'];
const LUCA: Name = ['Luca', 'Moretti'];

const CITIES = ['RMT', 'MC_', 'NAC', 'VSL', 'SMN', 'OUE'];

/** A customer who travels a lot: 8 journeys are over, 17 are still to come. */
const MANY_TICKETS = Array.from('ABCDEFGHJKLMNPQRSTUVWXYZ2', (letter, index): ReadyTicket => {
  const from = CITIES[index % CITIES.length];
  const to = CITIES[(index + 1) % CITIES.length];
  const day = index < 8 ? (index - 8) * 4 : (index - 7) * 2;
  return { pnr: `MANY2${letter}`, passengers: [['Bianca', 'Neri']], route: [from, to], day, fare: 'SBAS' };
});

/** Of each customer the newest comes last. */
export const READY_TICKETS: readonly ReadyTicket[] = [
  { pnr: 'PAST22', passengers: [GIULIA], route: ['RMT', 'MC_'], day: -3, fare: 'SBAS' },
  { pnr: 'TODAY2', passengers: [GIULIA], route: ['MC_', 'RMT'], day: 0, hours: 4, fare: 'SBAS' },
  { pnr: 'TMRRW2', passengers: [GIULIA], route: ['RMT', 'NAC'], day: 1, fare: 'TECO' },
  { pnr: 'MNTH22', passengers: [GIULIA], route: ['RMT', 'VSL'], day: 30, fare: 'SLOW' },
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
  {
    pnr: 'PAIR22',
    passengers: [
      ['Marco', 'Ferri'],
      ['Lucia', 'Ferri'],
    ],
    route: ['RMT', 'MC_'],
    day: 15,
    returnDay: 17,
    fare: 'SBAS',
  },
  { pnr: 'LCKED2', passengers: [['Elena', 'Conti']], route: ['BC_', 'NAC'], day: 20, fare: 'SECO', isLocked: true },
  {
    pnr: 'FREE22',
    passengers: [
      ['Elena', 'Conti'],
      ['Ugo', 'Conti'],
    ],
    route: ['RMT', 'MC_'],
    day: 6,
    returnDay: 8,
    fare: 'SBAS',
  },
  { pnr: 'BABY22', passengers: [['Paolo', 'Riva']], route: ['NAC', 'RMT'], day: 5, fare: 'SBAS', withInfant: true },
  { pnr: 'DOGGY2', passengers: [['Sara', 'Greco']], route: ['VPN', 'RMT'], day: 6, fare: 'SBAS', withDog: true },
  { pnr: 'GUEST2', passengers: [['Mario', 'Rossi']], route: ['RMT', 'MC_'], day: 2, fare: 'SECO' },
  { pnr: 'STAFF2', passengers: [['Fabio', 'Costa']], route: ['MC_', 'VSL'], day: 4, fare: 'STPS' },

  // Trains that run today, each on another customer's Home
  { pnr: 'LATE22', passengers: [['Sara', 'Greco']], route: ['OUE', 'SAL'], day: 0, hours: -1, event: 18, fare: 'SBAS' },
  { pnr: 'SOON22', passengers: [['Paolo', 'Riva']], route: ['RMT', 'MC_'], day: 0, hours: 2, fare: 'SBAS' },
  {
    pnr: 'AHEAD2',
    passengers: [['Davide', 'Sala']],
    route: ['UDN', 'SAL'],
    day: 0,
    hours: -1,
    event: -4,
    fare: 'SBAS',
  },
  {
    pnr: 'STOPS2',
    passengers: [['Anna', 'Leone']],
    route: ['SAL', 'OUE'],
    day: 0,
    hours: -1,
    event: 'cancelled',
    fare: 'SBAS',
  },
  {
    pnr: 'THERE2',
    passengers: [['Vittorio', 'Serra']],
    route: ['MC_', 'BSC'],
    day: 0,
    hours: -2,
    returnDay: 1,
    fare: 'SBAS',
  },

  // What is rare, all of one customer
  { pnr: 'CANCL2', passengers: [LUCA], route: ['RMT', 'MC_'], day: 9, fare: 'SBAS', isCancelled: true },
  { pnr: 'COACH2', passengers: [LUCA], route: ['CTZ', 'RMT'], day: 7, fare: 'SBAS', isBusOnly: true },
  { pnr: 'BUS222', passengers: [LUCA], route: ['RMT', 'CTZ'], day: 3, fare: 'SBAS' },
  { pnr: 'PNTS22', passengers: [LUCA], route: ['OUE', 'RMT'], day: 8, fare: 'SLYP' },
  {
    pnr: 'GIFT22',
    passengers: [['Nora', 'Bianchi']],
    buyer: LUCA,
    route: ['RMT', 'SMN'],
    day: 11,
    fare: 'SLYP',
    specialTypes: ['LoyaltyGiftBooking'],
  },
  { pnr: 'PACK22', passengers: [LUCA], route: ['RMT', 'MC_'], day: 12, fare: 'SCRN', carnet: 'CRN2200001' },
  { pnr: 'HYDRO2', passengers: [LUCA], route: ['RMT', 'NAC'], day: 14, fare: 'SBAS', boat: 'HCPR' },
  { pnr: 'FERRY2', passengers: [LUCA], route: ['RMT', 'NAC'], day: 16, fare: 'SBAS', boat: 'HISC' },
  { pnr: 'OTHER2', passengers: [LUCA], route: ['RMT', 'SMN'], day: 18, fare: 'SBAS', specialTypes: ['whitelabel'] },
  { pnr: 'GNFRE2', passengers: [LUCA], route: ['RMT', 'MC_'], day: 19, fare: 'SBAS', isFareGone: true },
  {
    pnr: 'JOINT2',
    passengers: [LUCA, ['Eva', 'Moretti']],
    route: ['MC_', 'RMT'],
    day: 21,
    fare: 'SJNR',
  },
  { pnr: 'SPLIT2', passengers: [LUCA], route: ['MC_', 'RMT'], day: 23, fare: 'SBAS', points: 1500 },
  { pnr: 'VOUCH2', passengers: [LUCA], route: ['MC_', 'RMT'], day: 25, fare: 'SBAS', voucher: 2500 },
  {
    pnr: 'FIRMA2',
    passengers: [['Chiara', 'Villa']],
    route: ['MC_', 'RMT'],
    day: 5,
    fare: 'SCRN',
    carnet: 'CRN2200003',
  },
  ...MANY_TICKETS,
];
