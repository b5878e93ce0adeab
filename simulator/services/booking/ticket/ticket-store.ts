import { Slot } from '../../../frame/state';
import type { BookingFile } from '../booking-file';

/** The finished bookings by their codes. */
export const ticketStore = new Slot(() => new Map<string, BookingFile>());

/** The customer has bought it or travels on it. */
export const belongsTo = ({ passengers, buyer }: BookingFile, customer: string | undefined): boolean =>
  customer !== undefined &&
  (buyer === customer || passengers.some(({ customerNumber }) => customerNumber === customer));

/** Letters and digits that nobody mistakes for each other. */
const CHARACTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';

/** A code that looks like chance, but is the same for the same number of bookings. */
export function nextPnr(tickets: ReadonlyMap<string, BookingFile>): string {
  for (let number = tickets.size + 1; ; number++) {
    let rest = (number * 387420489) % CHARACTERS.length ** 6;
    let pnr = '';
    for (let position = 0; position < 6; position++) {
      pnr += CHARACTERS[rest % CHARACTERS.length];
      rest = Math.floor(rest / CHARACTERS.length);
    }
    if (!tickets.has(pnr)) return pnr;
  }
}
