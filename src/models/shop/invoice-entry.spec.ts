import type { InvoiceMode } from './invoice-entry';
import { composeInvoiceProfile, findInvoiceMode, ProfileType, toInvoiceEntry } from './invoice-entry';
import type { InvoiceProfile } from './invoice-profile';
import { PersonType } from './invoice-profile';

const { Private, CompanySingle, CompanyGroup } = ProfileType;

const address = {
  email: 'ada@example.com',
  streetType: '0',
  streetName: 'Manzoni',
  houseNumber: '4',
  nation: '1',
  province: '0',
  city: 'Torino',
  zipCode: '10121',
  defaultProfile: true,
};
const company = { partitaIva: '01234560017', recipientCode: 'abc1234' };
const bank = { bankName: 'Banca', iban: 'IT60', swift: 'AAAAAAAA', bankAccountNumber: '1', bankAccountHolder: 'Ada' };
const entry = toInvoiceEntry({
  ...{ name: 'Ada', surnameLegalName: 'Rossi', fiscalCode: 'X', flagOnlus: true },
  ...{ ...address, ...company, ...bank },
});
const noBank = { bankName: '', iban: '', swift: '', bankAccountNumber: '', bankAccountHolder: '' };

describe('the holder of an invoice', () => {
  it.each<[string, InvoiceMode, Partial<InvoiceProfile>, Partial<InvoiceProfile>]>([
    [
      'a person, who never splits payments',
      { profileMode: Private, splitMode: true, splitModeSelected: true },
      { name: 'Ada', personType: PersonType.Natural, flagGruppoIva: false, flagSplitPayment: false },
      { name: '' },
    ],
    [
      'a company that nobody was asked about',
      { profileMode: CompanySingle, splitMode: false },
      { ...company, personType: PersonType.Legal, flagGruppoIva: false },
      { partitaIva: '', recipientCode: '' },
    ],
    [
      'a group',
      { profileMode: CompanyGroup, splitMode: false, splitModeSelected: true },
      { ...company, personType: PersonType.Legal, flagGruppoIva: true, flagSplitPayment: false },
      { partitaIva: '', recipientCode: '' },
    ],
    [
      'a company that splits payments',
      { profileMode: CompanySingle, splitMode: true, splitModeSelected: true },
      { ...company, ...bank, personType: PersonType.Legal, flagGruppoIva: false, flagSplitPayment: true },
      { partitaIva: '', recipientCode: '', ...noBank },
    ],
    [
      'a company whose split was taken back with its kind',
      { profileMode: CompanySingle, splitMode: true, splitModeSelected: false },
      { ...company, personType: PersonType.Legal, flagGruppoIva: false, flagSplitPayment: false },
      { partitaIva: '', recipientCode: '' },
    ],
  ])('%s: has its own fields, and is emptied but for the address when somebody else', (_, mode, own, emptied) => {
    const common = { surnameLegalName: 'Rossi', fiscalCode: 'X', flagOnlus: true };
    expect(composeInvoiceProfile(entry, mode)).toEqual({ ...common, ...address, ...own });
    const other = { surnameLegalName: '', fiscalCode: '', ...address, ...own, ...emptied };
    expect(composeInvoiceProfile(entry, mode, true)).toEqual(other);
  });

  it('keeps zeros and shows the back end’s numbers as the keys of the lists', () => {
    const stored = { personType: PersonType.Natural, province: 0, streetType: 0, nation: 0, zipCode: 10121 };
    const read = toInvoiceEntry(stored as unknown as InvoiceProfile);
    expect(read).toMatchObject({ province: '0', streetType: '0', nation: '0', zipCode: '10121', flagOnlus: null });
    expect(toInvoiceEntry({})).toMatchObject({ province: '', streetType: '', nation: '0' });
  });

  it.each<[Partial<InvoiceProfile>, InvoiceMode | null]>([
    [{}, null],
    [{ personType: PersonType.Natural }, { profileMode: Private, splitMode: false }],
    [{ personType: PersonType.Legal }, { profileMode: null, splitMode: false }],
    [
      { personType: PersonType.Legal, flagGruppoIva: true },
      { profileMode: CompanyGroup, splitMode: false },
    ],
    [
      { personType: PersonType.Legal, flagGruppoIva: false, flagSplitPayment: true },
      { profileMode: CompanySingle, splitMode: true, splitModeSelected: true },
    ],
  ])('is known by its profile: %o', (profile, mode) => expect(findInvoiceMode(profile)).toEqual(mode));
});
