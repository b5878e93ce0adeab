const HOUR = 60 * 60 * 1000;

/** How long a price can be locked, and what that costs each passenger in cents. */
const LOCKS = [
  { id: 1, hours: 24, price: 200 },
  { id: 2, hours: 72, price: 500 },
];
const LOCKABLE_KINDS = ['BAS', 'ECO', 'LOW'];
const DAYS_AHEAD = 7;

/** How long the traveller hesitates before the app offers a lock, and how long the offer stands, in milliseconds. */
export const LOCK_OFFER = { idle: 3000, duration: 30_000 };

export const isLockable = (fareKind: string, departure: number, now: number): boolean =>
  LOCKABLE_KINDS.includes(fareKind) && departure - now > DAYS_AHEAD * 24 * HOUR;

export interface LockChoice {
  readonly id: number;
  readonly until: number;
  readonly pricePerPassenger: number;
  readonly price: number;
}

export const lockChoices = (now: number, passengers: number): LockChoice[] =>
  LOCKS.map(({ id, hours, price }) => ({
    id,
    until: now + hours * HOUR,
    pricePerPassenger: price,
    price: price * passengers,
  }));
