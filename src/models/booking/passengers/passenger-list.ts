import type { EmployeeOffer } from '~/models/customer/agent';
import type { CustomerContact } from '~/models/customer/customer-contact';
import type { Passenger } from './passengers';
import { PaxType } from './pax-type';

export const isInfant = ({ paxType }: Pick<Passenger, 'paxType'>): boolean => paxType === PaxType.Infant;

const letterAt = (position: number): string => String.fromCharCode('A'.charCodeAt(0) + position);

/**
 * The passengers as they are held. Whoever has no name yet, as while only a price is locked, gets that of the booking's
 * contact with a letter; messages go to the contact, or to the employee whose offer it is.
 */
export function completePassengers(passengers: readonly Passenger[], employeeEmail: string | null): Passenger[] {
  if (employeeEmail !== null) return passengers.map((passenger) => ({ ...passenger, email: employeeEmail }));
  const [contact, ...others] = passengers;
  let unnamed = 0;
  return [
    contact,
    ...others.map((passenger) => {
      if (isInfant(passenger)) return passenger;
      const isNamed = passenger.name && passenger.surname;
      return {
        ...passenger,
        ...(!isNamed && { name: contact.name, surname: `${contact.surname} ${letterAt(unnamed++)}` }),
        email: passenger.email || contact.email,
        phone: passenger.phone || contact.phone,
      };
    }),
  ];
}

/** Takes back the names that were made up while the price was locked: the real ones are still to be asked for. */
export function forgetMadeUpNames(passengers: readonly Passenger[]): Passenger[] {
  const [contact, ...others] = passengers;
  const isMadeUp = ({ name, surname }: Passenger) => {
    const start = `${contact.surname} `.toLowerCase();
    const rest = surname.toLowerCase().startsWith(start) ? surname.slice(start.length) : '';
    return name.toLowerCase() === contact.name.toLowerCase() && /^[A-Z]$/i.test(rest);
  };
  return passengers.length === 0
    ? []
    : [contact, ...others.map((one) => (isMadeUp(one) ? { ...one, name: '', surname: '' } : one))];
}

/**
 * The forms of a trip with what was typed for it before, when the traveller has looked for another train: the contact
 * stays the contact, the others go to a place of their type.
 */
export function refill(forms: readonly Passenger[], typed: readonly Passenger[]): Passenger[] {
  const [contact, ...left] = typed;
  return forms.map((form, position) => {
    const match = left.findIndex(({ paxType }) => paxType === form.paxType);
    const known = position === 0 ? contact : left.splice(match, match < 0 ? 0 : 1).at(0);
    return { ...form, ...known, paxType: form.paxType, passengerNumber: form.passengerNumber };
  });
}

/** Somebody from the address book, or from the list of a staff offer. */
export type ChosenContact = Omit<CustomerContact, 'paxType'> | EmployeeOffer['Contacts'][number];

/**
 * Puts the chosen contacts on the places of the passengers. Those who were typed and are to be saved stay, the others
 * give way to `empty` forms. Infants have no name of their own, and so no place here.
 */
export function placeContacts(
  passengers: readonly Passenger[],
  chosen: readonly ChosenContact[],
  empty: readonly Passenger[],
  keepsContact: boolean,
): Passenger[] {
  const named = passengers.filter((passenger) => !isInfant(passenger));
  const [first, others] = keepsContact ? [named.slice(0, 1), named.slice(1)] : [[], named];
  const fillers = empty.filter((passenger) => !isInfant(passenger)).slice(first.length);
  const next = [...first, ...chosen, ...others.filter(({ addToContacts }) => addToContacts)];
  return passengers.map((place) => {
    if (isInfant(place)) return place;
    const { paxType, passengerNumber } = place;
    const passenger = next.shift() ?? fillers.shift() ?? place;
    // The card of a child has no field for a customer code: a refused one could not be corrected.
    const usercode = paxType === PaxType.Child ? '' : passenger.usercode;
    return { ...passenger, usercode, paxType, passengerNumber };
  });
}
