import type { PaxType } from '~/models/booking/passengers/pax-type';

/** Somebody in the customer's address book. */
export interface CustomerContact {
  readonly name: string;
  readonly surname: string;
  readonly paxType: PaxType.Adult | PaxType.Child;
  readonly email: string;
  readonly phone: string;
  /** The contact's own customer code; empty for none. */
  readonly usercode: string;
  /** "typed" for a passenger who was entered by hand. */
  readonly source: 'typed' | 'byBook';
  /** Is to be added to the book once the booking is paid. */
  readonly addToContacts: boolean;
}
