import type { InvoiceProfile } from './invoice-profile';
import { PersonType } from './invoice-profile';

/** Whom an invoice is made out to: a person, a company, or companies that share one VAT number. */
export enum ProfileType {
  Private = 0,
  CompanySingle = 1,
  CompanyGroup = 2,
}

/** What the traveller has said about the holder of an invoice. */
export interface InvoiceMode {
  /** Null for a company that may still be one of a group. */
  readonly profileMode: ProfileType | null;
  /** The company's customers pay its VAT to the state themselves. */
  readonly splitMode: boolean;
  /** Unset as long as nobody was asked. */
  readonly splitModeSelected?: boolean;
}

/** The data of an invoice's holder as a form holds them. The back end's numbers of places are texts here, as in their lists. */
export const NO_INVOICE_DATA = {
  name: '',
  surnameLegalName: '',
  email: '',
  recipientCode: '',
  partitaIva: '',
  fiscalCode: '',
  streetType: '',
  streetName: '',
  houseNumber: '',
  nation: '0',
  province: '',
  city: '',
  zipCode: '',
  bankName: '',
  iban: '',
  swift: '',
  bankAccountNumber: '',
  bankAccountHolder: '',
  flagOnlus: null as boolean | null,
  defaultProfile: false,
};
export type InvoiceEntry = typeof NO_INVOICE_DATA;

export function findProfileType({ personType, flagGruppoIva }: Partial<InvoiceProfile>): ProfileType | null {
  if (personType === PersonType.Natural) return ProfileType.Private;
  if (flagGruppoIva == null) return null;
  return flagGruppoIva ? ProfileType.CompanyGroup : ProfileType.CompanySingle;
}

export const isCompany = (mode: InvoiceMode | null): boolean => !!mode?.profileMode;

export const isSplitInForce = (mode: InvoiceMode | null): boolean =>
  mode?.profileMode !== ProfileType.Private && mode?.splitModeSelected === true && mode.splitMode;

/** Null while nothing is known about the holder. */
export function findInvoiceMode(profile: Partial<InvoiceProfile>): InvoiceMode | null {
  if (Object.keys(profile).length === 0) return null;
  const splitMode = profile.flagSplitPayment === true;
  return { profileMode: findProfileType(profile), splitMode, ...(splitMode && { splitModeSelected: true }) };
}

export function toInvoiceEntry(profile: Partial<InvoiceProfile>): InvoiceEntry {
  const known = Object.entries(profile as Record<string, unknown>).filter(
    ([field, value]) => field in NO_INVOICE_DATA && value != null,
  );
  return {
    ...NO_INVOICE_DATA,
    ...Object.fromEntries(known.map(([field, value]) => [field, String(value)])),
    flagOnlus: profile.flagOnlus ?? null,
    defaultProfile: profile.defaultProfile === true,
  };
}

/**
 * The profile of a holder of this kind, with the fields that such a one has. Another holder than before starts anew, but
 * is reached in the same place.
 */
export function composeInvoiceProfile(entry: InvoiceEntry, mode: InvoiceMode, isOther = false): InvoiceProfile {
  const { email, streetType, streetName, houseNumber, nation, province, city, zipCode, defaultProfile } = entry;
  const address = { streetType, streetName, houseNumber, nation, province, city, zipCode };
  const { name, surnameLegalName, fiscalCode, flagOnlus, ...company } = isOther ? NO_INVOICE_DATA : entry;
  const { partitaIva, recipientCode, iban, swift, bankName, bankAccountHolder, bankAccountNumber } = company;

  const isPrivate = mode.profileMode === ProfileType.Private;
  const isSplit = isSplitInForce(mode);
  return {
    ...(isPrivate ? { name } : { partitaIva, recipientCode }),
    ...{ surnameLegalName, fiscalCode, email, ...address, defaultProfile },
    ...(isSplit && { iban: iban.replaceAll(' ', ''), swift, bankName, bankAccountHolder, bankAccountNumber }),
    personType: isPrivate ? PersonType.Natural : PersonType.Legal,
    flagGruppoIva: mode.profileMode === ProfileType.CompanyGroup,
    ...(flagOnlus !== null && { flagOnlus }),
    ...((isPrivate || mode.splitModeSelected !== undefined) && { flagSplitPayment: isSplit }),
  };
}
