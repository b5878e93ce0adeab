import type { SchemaFn } from '@angular/forms/signals';
import { email, hidden, maxLength, required, validate } from '@angular/forms/signals';
import { addressRules } from '~/components/ui/forms/address-rules';
import { fits, fitsOnceTyped } from '~/components/ui/forms/fits';
import { FormValidators, matches } from '~/models/common/form-validators';
import type { InvoiceEntry, InvoiceMode } from '~/models/shop/invoice-entry';
import { isCompany, isSplitInForce } from '~/models/shop/invoice-entry';
import { InvoiceValidators } from '~/models/shop/invoice-validators';

const { AlphaWithSpacesBetween, RecipientCode } = FormValidators;
const message = (key: string) => ({ message: `ERROR_MSG_BOX.${key}` });

/** What an invoice needs to know of its holder, which depends on who that is and where. */
export const invoiceRules =
  (mode: () => InvoiceMode | null): SchemaFn<InvoiceEntry> =>
  (path) => {
    const codeRules = (nation: string) => InvoiceValidators.ApplyValidatorsByNation(nation, mode());
    const needsBothCodes = () => InvoiceValidators.GetRequiredPlaceHolder(mode(), '').isFiscalCodeRequired;

    // What is hidden can't be wrong.
    hidden(path.name, { when: () => isCompany(mode()) });
    for (const field of [path.partitaIva, path.recipientCode]) hidden(field, { when: () => !isCompany(mode()) });
    for (const field of [path.bankName, path.iban, path.swift, path.bankAccountNumber, path.bankAccountHolder])
      hidden(field, { when: () => !isSplitInForce(mode()) });

    required(path.name, message('NAME'));
    validate(path.name, fitsOnceTyped(AlphaWithSpacesBetween, 'ERROR_MSG_BOX.NAME'));
    const holder = () => `ERROR_MSG_BOX.${isCompany(mode()) ? 'COMPANY_NAME' : 'SURNAME'}`;
    required(path.surnameLegalName, { message: holder });
    validate(path.surnameLegalName, (field) => fitsOnceTyped<string>(AlphaWithSpacesBetween, holder())(field));
    required(path.email, message('EMAIL'));
    email(path.email, message('EMAIL'));

    required(path.fiscalCode, { ...message('FISCAL_CODE'), when: needsBothCodes });
    validate(path.fiscalCode, (field) =>
      fits<string>(codeRules(field.valueOf(path.nation)).fiscalCode, 'ERROR_MSG_BOX.FISCAL_CODE')(field),
    );
    required(path.partitaIva, { ...message('VAT_NUMBER'), when: needsBothCodes });
    validate(path.partitaIva, (field) =>
      fits<string>(codeRules(field.valueOf(path.nation)).partitaIva, 'ERROR_MSG_BOX.VAT_NUMBER')(field),
    );
    // One of both, for a company on its own.
    validate(path.partitaIva, ({ value, valueOf, stateOf }) => {
      if (needsBothCodes()) return null;
      if (value() && valueOf(path.fiscalCode)) return { kind: 'either', ...message('VAT_XOR_FISCAL') };
      // Whoever leaves the first field empty may be on the way to the second.
      const isMissing = !value() && !valueOf(path.fiscalCode) && stateOf(path.fiscalCode).touched();
      return isMissing ? { kind: 'either', ...message('VAT_OR_FISCAL') } : null;
    });
    validate(path.fiscalCode, ({ value, valueOf }) =>
      !needsBothCodes() && value() && valueOf(path.partitaIva)
        ? { kind: 'either', ...message('VAT_XOR_FISCAL') }
        : null,
    );
    validate(path.recipientCode, fits(RecipientCode, 'ERROR_MSG_BOX.RECIPIENT_CODE'));
    maxLength(path.recipientCode, 7, message('RECIPIENT_CODE'));

    addressRules(path, fitsOnceTyped);
    required(path.streetType, message('STREET_TYPE'));
    required(path.streetName, message('ADDRESS'));
    maxLength(path.streetName, 52, message('ADDRESS'));
    required(path.houseNumber, message('HOUSE_NUMBER'));
    maxLength(path.houseNumber, 8, message('HOUSE_NUMBER'));
    required(path.nation);
    required(path.province, message('PROVINCE'));
    required(path.city, message('CITY'));
    required(path.zipCode, message('ZIP_CODE'));
    maxLength(path.zipCode, 8, message('ZIP_CODE'));

    required(path.bankName, message('BANK_NAME'));
    validate(path.bankName, fits(AlphaWithSpacesBetween, 'ERROR_MSG_BOX.BANK_NAME'));
    maxLength(path.bankName, 60, message('BANK_NAME'));
    required(path.iban, message('IBAN'));
    validate(path.iban, fits(matches(/^[a-z]{2}(?: ?[a-z0-9]){3,32}$/i), 'ERROR_MSG_BOX.IBAN'));
    // 34 characters, which banks print in groups of four.
    maxLength(path.iban, 42, message('IBAN'));
    validate(path.swift, ({ value, valueOf, stateOf }) => {
      if (stateOf(path.iban).invalid()) return null;
      const isGood = value() ? /^[a-z0-9]{8,11}$/i.test(value()) : InvoiceValidators.isIbanSepa(valueOf(path.iban));
      return isGood ? null : { kind: 'swift', ...message('SWIFT') };
    });
    maxLength(path.swift, 11, message('SWIFT'));
    maxLength(path.bankAccountNumber, 18, message('BANK_ACCOUNT_NUMBER'));
    required(path.bankAccountHolder, message('BANK_ACCOUNT_HOLDER'));
    maxLength(path.bankAccountHolder, 129, message('BANK_ACCOUNT_HOLDER'));
  };
