import type { ValidatorFn } from '@angular/forms';
import { FormValidators, matches } from '~/models/common/form-validators';
import type { InvoiceMode } from './invoice-entry';
import { isSplitInForce, ProfileType } from './invoice-entry';

const ITALY = '0';

/** Where a bank is found by the account number alone. */
const SEPA_COUNTRIES =
  'AD AT AX BE BG BL CH CY CZ DE DK EE ES FI FR GB GF GG GP GR HR HU IE IM IS IT JE LI LT LU LV MC MF MQ MT NC NL NO PF PL PM PT RE RO SE SI SK SM TF VA WF YT';

/** The rules for the codes of an invoice's holder. */
export class InvoiceValidators {
  static GetValidatorsByNation(
    isItaly: boolean,
  ): Record<'fiscalCodePrivate' | 'partitaIva' | 'fiscalCodeCompany', ValidatorFn> {
    return {
      fiscalCodePrivate: FormValidators.FiscalCodeItaly,
      partitaIva: isItaly ? FormValidators.PartitaIvaItaly : matches(/^[a-zA-Z0-9]{4,14}$/),
      fiscalCodeCompany: matches(isItaly ? /^[a-zA-Z0-9]{11,16}$/ : /^[a-zA-Z0-9]{4,16}$/),
    };
  }

  /** Those of the two fields that a holder of this kind fills in. */
  static ApplyValidatorsByNation(
    nation: string | number,
    mode: InvoiceMode | null,
  ): Record<'fiscalCode' | 'partitaIva', ValidatorFn> {
    const rules = InvoiceValidators.GetValidatorsByNation(String(nation) === ITALY);
    const { fiscalCodePrivate, fiscalCodeCompany, partitaIva } = rules;
    if (mode?.profileMode === ProfileType.Private) return { fiscalCode: fiscalCodePrivate, partitaIva };
    return { fiscalCode: isSplitInForce(mode) ? fiscalCodeCompany : partitaIva, partitaIva };
  }

  static isIbanSepa(iban: string): boolean {
    return /^[a-z]{2}/i.test(iban) && SEPA_COUNTRIES.includes(iban.slice(0, 2).toUpperCase());
  }

  /** Whose label has a star. Without an account number the bank's code counts as needed. */
  static GetRequiredPlaceHolder(
    mode: InvoiceMode | null,
    iban: string,
  ): Record<'isPartitaIvaRequired' | 'isFiscalCodeRequired' | 'isSwiftRequired', boolean> {
    const isSplit = isSplitInForce(mode);
    const needsBoth = mode?.profileMode !== ProfileType.CompanySingle || isSplit;
    return {
      isPartitaIvaRequired: needsBoth,
      isFiscalCodeRequired: needsBoth,
      isSwiftRequired: isSplit && !InvoiceValidators.isIbanSepa(iban),
    };
  }
}
