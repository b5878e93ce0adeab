import type { SchemaPathTree } from '@angular/forms/signals';
import { validate } from '@angular/forms/signals';
import { FormValidators, matches } from '~/models/common/form-validators';
import { fits } from './fits';

/** An address as a form holds it, maybe among other things: its street type, nation and province are keys of their lists. */
export type AddressEntry = Readonly<
  Record<'streetType' | 'streetName' | 'houseNumber' | 'city' | 'zipCode' | 'nation' | 'province', string>
>;

/** How an address is written. What has to be there is for each form to say, and whether what it was filled with may stay. */
export function addressRules(path: SchemaPathTree<AddressEntry>, rule = fits<string>): void {
  validate(path.streetName, rule(FormValidators.AlphaWithSpacesBetween, 'ERROR_MSG_BOX.ADDRESS'));
  validate(path.city, rule(FormValidators.AlphaWithSpacesBetween, 'ERROR_MSG_BOX.CITY'));
  validate(path.zipCode, rule(matches(/^\d{5,8}$/), 'ERROR_MSG_BOX.ZIP_CODE'));
}
