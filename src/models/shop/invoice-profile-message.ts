import type { InvoiceAddress, InvoiceProfileMessage, UpsertInvoiceProfileBody } from '~/models/api/customer-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import type { InvoiceProfile } from './invoice-profile';

/** The fields that have a value. */
export const known = <T extends object>(fields: T): Partial<T> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null)) as Partial<T>;

/** What the operator is told of the holder, in invoices and saved profiles alike. */
export const writeInvoiceHolder = (profile: Partial<InvoiceProfile>) => ({
  Name: profile.name,
  SurnameLegalName: profile.surnameLegalName,
  PartitaIva: profile.partitaIva || null,
  FiscalCode: profile.fiscalCode || null,
  Email: profile.email,
  PersonType: profile.personType,
  RecipientCode: profile.recipientCode?.toUpperCase() || null,
  Address: {
    Nation: profile.nation,
    City: profile.city,
    Province: profile.province,
    StreetType: profile.streetType,
    StreetName: profile.streetName,
    HouseNumber: profile.houseNumber,
    ZipCode: String(profile.zipCode ?? ''),
  },
  ...known({ FlagGruppoIva: profile.flagGruppoIva, FlagOnlus: profile.flagOnlus }),
});

export const createUpsertInvoiceProfileApiReq = (
  profiles: readonly InvoiceProfile[] | null | undefined,
  { Signature, SourceSystem }: ApiEnvelope,
): UpsertInvoiceProfileBody => ({
  InvoiceProfile: (profiles ?? []).map((profile) => {
    const message = { ...writeInvoiceHolder(profile), DefaultProfile: profile.defaultProfile } as InvoiceProfileMessage;
    // All profiles are saved together, also when only one was changed: one without an address stays without.
    const hasAddress = Object.values(message.Address ?? {}).some((value) => value != null && value !== '');
    return hasAddress ? message : { ...message, Address: null };
  }),
  Signature,
  SourceSystem,
});

export function readInvoiceProfile(message: InvoiceProfileMessage): InvoiceProfile {
  // One without an address must not hide the others. Forms know what to show in its place.
  const address = message.Address ?? ({} as InvoiceAddress);
  return {
    name: message.Name ?? '',
    surnameLegalName: message.SurnameLegalName,
    partitaIva: message.PartitaIva ?? '',
    fiscalCode: message.FiscalCode ?? '',
    email: message.Email,
    personType: message.PersonType,
    recipientCode: message.RecipientCode ?? '',
    flagOnlus: message.FlagOnlus ?? undefined,
    flagGruppoIva: message.FlagGruppoIva ?? undefined,
    nation: address.Nation,
    city: address.City,
    province: String(address.Province ?? ''),
    streetType: String(address.StreetType ?? ''),
    streetName: address.StreetName,
    houseNumber: address.HouseNumber,
    zipCode: address.ZipCode,
    defaultProfile: message.DefaultProfile,
  };
}
