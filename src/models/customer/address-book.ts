import type { ContactMessage } from '~/models/api/session-messages';
import { PaxType } from '~/models/booking/passengers/pax-type';
import type { CustomerContact } from './customer-contact';

/** Children are the ones without an e-mail address. */
export const readContact = (contact: ContactMessage): CustomerContact => ({
  name: contact.Name,
  surname: contact.Surname,
  paxType: 'Email' in contact ? PaxType.Adult : PaxType.Child,
  email: contact.Email ?? '',
  phone: contact.Phone ?? '',
  usercode: contact.CustomerId ?? '',
  source: 'byBook',
  addToContacts: false,
});

/**
 * What is empty is left out, but for an adult's e-mail address: without it the contact would come back as a child, and a
 * child with that of its parent, which a booking gives it, as an adult.
 */
export const writeContact = ({ name, surname, paxType, email, phone, usercode }: CustomerContact): ContactMessage => ({
  Name: name,
  Surname: surname,
  ...(paxType === PaxType.Adult && { Email: email }),
  ...(phone && { Phone: phone }),
  ...(usercode && { CustomerId: usercode }),
});

const compare = (a: string, b: string) => (a === b ? 0 : a < b ? -1 : 1);

export const sortByName = <Named extends Pick<CustomerContact, 'name'>>(contacts: readonly Named[]): Named[] =>
  contacts.toSorted((a, b) => compare(a.name, b.name));

const keyOf = ({ name, surname }: CustomerContact) => (name + surname).toUpperCase();

/** The book with those whose names it doesn't have yet. */
export const addNewContacts = (
  book: readonly CustomerContact[],
  contacts: readonly CustomerContact[],
): CustomerContact[] =>
  contacts.reduce(
    (known, contact) => (known.some((other) => keyOf(other) === keyOf(contact)) ? known : [...known, contact]),
    [...book],
  );
