import { staffOfferNames } from '~/models/booking/passengers/staff-offers';
import type { EmployeeOffersType } from '~/models/reference/employee-offer-cls-of-svc';
import { sortByName } from './address-book';
import type { Agent, EmployeeOfferContact } from './agent';

/** Somebody who may travel on a staff offer. */
export interface OfferCompanion extends EmployeeOfferContact {
  readonly employeeOfferType: number;
  readonly offerName: string;
}

const keyOf = (name: string, surname: string) => (name + surname).toLowerCase();

/** Everybody on the employee's offers but the employee. Who is on two of them is listed for each. */
export function listOfferCompanions({ Name, Surname, employeeOffersAvailable }: Agent): OfferCompanion[] {
  const companions = employeeOffersAvailable.flatMap(({ OfferType, Contacts }) =>
    Contacts.map((contact) => ({
      ...contact,
      employeeOfferType: OfferType,
      offerName: staffOfferNames[OfferType as EmployeeOffersType],
    })),
  );
  return sortByName(companions).filter(({ name, surname }) => keyOf(name, surname) !== keyOf(Name, Surname));
}
