import type { EmployeeOffer } from '~/models/customer/agent';
import type { CustomerContact } from '~/models/customer/customer-contact';
import type { Passenger } from './passengers';
import { PaxType } from './pax-type';

/** Somebody who can be taken along: from the customer's address book, or from the list of a staff offer. */
export type BookContact = Omit<CustomerContact, 'paxType'>;

export const readOfferContacts = ({ Contacts }: EmployeeOffer): BookContact[] =>
  Contacts.map((contact) => ({ ...contact, source: 'byBook', addToContacts: false }));

const nameOf = ({ name, surname }: Pick<Passenger, 'name' | 'surname'>) => `${name}${surname}`.toUpperCase();

/** The positions of the contacts that travel already. */
export const findChosen = (passengers: readonly Passenger[], contacts: readonly BookContact[]): number[] =>
  passengers
    .filter(({ source }) => source === 'byBook')
    .map((passenger) => contacts.findIndex((contact) => nameOf(contact) === nameOf(passenger)))
    .filter((position) => position >= 0)
    .sort((a, b) => a - b);

/**
 * How many contacts can travel. The customer keeps the first place unless a staff offer says who goes, and whoever was
 * typed to be saved keeps his own. Infants are booked without a name.
 */
export function countPlaces(passengers: readonly Passenger[], hasOffer: boolean): number {
  const named = passengers.filter(({ paxType }) => paxType !== PaxType.Infant);
  const kept = named.filter(({ addToContacts }) => addToContacts === true).length;
  return Math.max(0, named.length - kept - (hasOffer ? 0 : 1));
}
