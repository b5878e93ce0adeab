import type { AbstractControl, ValidatorFn } from '@angular/forms';
import { ProfileType } from './invoice-entry';
import { InvoiceValidators } from './invoice-validators';

const { Private, CompanySingle, CompanyGroup } = ProfileType;
const fits = (rule: ValidatorFn) => (value: string) => rule({ value } as AbstractControl) === null;
const PERSON = 'RSSMRA85T10A562S';
const CODES = [PERSON, '01234560017', '01234561017', '12345678901', 'SM12', 'SM1', 'ABCDEFGHIJKLMNO'];

describe('InvoiceValidators', () => {
  it.each([
    [Private, false, 0, [PERSON], []],
    [Private, false, '1', [PERSON], []],
    [CompanySingle, false, '0', ['01234560017'], ['01234560017']],
    [CompanyGroup, false, 0, ['01234560017'], ['01234560017']],
    [CompanySingle, false, '1', CODES.slice(1, 5), CODES.slice(1, 5)],
    [CompanySingle, true, '0', [...CODES.slice(0, 4), 'ABCDEFGHIJKLMNO'], ['01234560017']],
    [CompanyGroup, true, 1, [...CODES.slice(0, 5), 'ABCDEFGHIJKLMNO'], CODES.slice(1, 5)],
  ])('kind %i, split %s, nation %s: which tax codes and VAT numbers fit', (profileMode, isSplit, nation, tax, vat) => {
    const mode = { profileMode, splitMode: isSplit, splitModeSelected: isSplit };
    const rules = InvoiceValidators.ApplyValidatorsByNation(nation, mode);
    expect(CODES.filter(fits(rules.fiscalCode))).toEqual(tax);
    if (profileMode !== Private) expect(CODES.filter(fits(rules.partitaIva))).toEqual(vat);
  });

  it('knows by the country whether a bank is found without its own code', () => {
    const found = ['it60', 'DE89', 'GG12', 'TR33', 'GI75', 'XX00', 'I', '', '12'].filter(InvoiceValidators.isIbanSepa);
    expect(found).toEqual(['it60', 'DE89', 'GG12']);
  });

  it.each([
    [CompanySingle, false, 'TR', false, false],
    [CompanySingle, true, 'TR', true, true],
    [CompanySingle, true, 'IT', true, false],
    [CompanyGroup, false, '', true, false],
    [CompanyGroup, true, '', true, true],
    [Private, false, '', true, false],
  ])('kind %i, split %s, bank in "%s": both codes %s, bank code %s', (profileMode, isSplit, iban, both, swift) => {
    const mode = { profileMode, splitMode: isSplit, splitModeSelected: isSplit };
    expect(InvoiceValidators.GetRequiredPlaceHolder(mode, iban)).toEqual({
      isPartitaIvaRequired: both,
      isFiscalCodeRequired: both,
      isSwiftRequired: swift,
    });
  });
});
