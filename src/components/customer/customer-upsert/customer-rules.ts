import type { SchemaFn } from '@angular/forms/signals';
import { email, hidden, maxDate, maxLength, minDate, required, validate } from '@angular/forms/signals';
import { addressRules } from '~/components/ui/forms/address-rules';
import { fits, fitsOnceTyped } from '~/components/ui/forms/fits';
import { phoneInGroups } from '~/models/booking/passengers/passenger-entry';
import { FormValidators } from '~/models/common/form-validators';
import type { CustomerEntry, findCustomerFields } from '~/models/customer/customer-entry';
import { birthDays } from '~/models/customer/customer-entry';

const { AlphaWithSpacesBetween, KDRPassword2024 } = FormValidators;

/** What a customer's data have to be like, as far as the form asks for them. */
export const customerRules =
  (fields: () => ReturnType<typeof findCustomerFields>): SchemaFn<CustomerEntry> =>
  (path) => {
    // What is not asked for can't be wrong.
    hidden(path.name, { when: () => !fields().account });
    hidden(path.surname, { when: () => !fields().account });
    hidden(path.email, { when: () => !fields().account });
    hidden(path.passwordGroup, { when: () => !fields().account });
    hidden(path.phone_mobile, { when: () => !fields().phone });
    hidden(path.birthDate, { when: () => !fields().birthDate });
    hidden(path.invitation_code, { when: () => !fields().invitation });
    hidden(path.streetName, { when: () => !fields().address });
    hidden(path.city, { when: () => !fields().address });
    hidden(path.zipCode, { when: () => !fields().address });

    required(path.name, { message: 'ERROR_MSG_BOX.NAME' });
    validate(path.name, fits(AlphaWithSpacesBetween, 'ERROR_MSG_BOX.NAME'));
    required(path.surname, { message: 'ERROR_MSG_BOX.SURNAME' });
    validate(path.surname, fits(AlphaWithSpacesBetween, 'ERROR_MSG_BOX.SURNAME'));
    required(path.email, { message: 'ERROR_MSG_BOX.EMAIL' });
    email(path.email, { message: 'ERROR_MSG_BOX.EMAIL' });
    required(path.passwordGroup.password, { message: 'ERROR_MSG_BOX.PASSWORD' });
    validate(path.passwordGroup.password, fits(KDRPassword2024, 'ERROR_MSG_BOX.PASSWORD_INVALID'));
    validate(path.phone_mobile, fits(phoneInGroups, 'ERROR_MSG_BOX.PHONE_MOBILE'));
    const { first, last } = birthDays();
    minDate(path.birthDate, first, { message: 'ERROR_MSG_BOX.BIRTHDATE' });
    maxDate(path.birthDate, last, { message: 'ERROR_MSG_BOX.BIRTHDATE_18' });
    maxLength(path.invitation_code, 10, { message: 'ERROR_MSG_BOX.INVITATION_CODE' });
    addressRules(path, fitsOnceTyped);
  };
