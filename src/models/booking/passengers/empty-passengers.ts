import type { Agent } from '~/models/customer/agent';
import type { JourneyPaxs, Passenger } from './passengers';
import { PaxType } from './pax-type';

const ORDER = [
  ['adult', PaxType.Adult],
  ['senior', PaxType.Senior],
  ['young', PaxType.Young],
  ['child', PaxType.Child],
  ['infant', PaxType.Infant],
] as const;

/** A form for everybody who travels. The first one is the customer's own; the corporate edition names no customer. */
export function createEmptyPassengers(
  paxs: Partial<JourneyPaxs>,
  customer: Agent | null,
  isCorporate: boolean,
): Passenger[] {
  const types = ORDER.flatMap(([count, paxType]) => Array.from({ length: paxs[count] ?? 0 }, () => paxType));
  const own = customer && {
    name: customer.Name,
    surname: customer.Surname,
    email: customer.Email,
    phone: customer.PhoneNumber,
    usercode: isCorporate ? '' : customer.CustomerId,
  };
  return types.map((paxType, position) => ({
    ...{ name: '', surname: '', email: '', phone: '', usercode: '' },
    ...(position === 0 && own),
    paxType,
    passengerNumber: paxType === PaxType.Infant ? -1 : position,
    addToContacts: false,
    source: 'typed',
  }));
}
