import { AppGlobals } from '~/config/app-globals';
import { joinPhone } from '~/models/booking/passengers/passenger-entry';
import { DateHelper } from '~/models/common/date-helper';
import { addMonths } from '~/models/common/days';
import type { CustomerAddress } from './customer-profile';
import { CustomerProfile } from './customer-profile';
import type { CustomerFormValues } from './customer-upsert-request';

/** What the fields of the form hold: the keys of its lists as texts, a day as its midnight in UTC. */
export type CustomerEntry = Omit<
  CustomerFormValues,
  'gender' | 'birthDate' | 'streetType' | 'nation' | 'province' | 'consensus_program'
> &
  Readonly<Record<'gender' | 'streetType' | 'nation' | 'province', string>> & { readonly birthDate: Date | null };

/** An earlier date of birth stands for none. */
const LAST_YEAR_OF_NOBODY = 1901;

const textOf = (value: string | number | null | undefined): string => String(value ?? '');

/** The list's key, or what stands for none. 0 is a key like others. */
const keyOf = (text: string, none: number): number => {
  const key = parseInt(text, 10);
  return Number.isNaN(key) ? none : key;
};

/** As fields for a day take it, whatever the device's zone. */
const toField = (day: Date): Date => new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()));
export const fromField = (day: Date): Date => new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate());

/** The first and the last day on which a new customer may be born. */
export function birthDays(): { first: Date; last: Date } {
  const yearsAgo = (years: number) => toField(addMonths(DateHelper.NowInItaly(), -12 * years));
  return { first: yearsAgo(AppGlobals.TIRVO_STAR_MAX_AGE), last: yearsAgo(AppGlobals.TIRVO_STAR_MIN_AGE) };
}

/** What the form asks for. All else goes back as the operator has it. */
export function findCustomerFields(form: {
  readonly isNew: boolean;
  /** Which have no room for an address. */
  readonly inSlides: boolean;
  readonly isLight: boolean;
  readonly isBirthDateKnown: boolean;
}) {
  const isWhole = form.inSlides || !form.isLight;
  return {
    account: form.inSlides || form.isNew,
    address: !form.inSlides && !form.isNew && isWhole,
    phone: isWhole,
    birthDate: isWhole && !form.isBirthDateKnown,
    invitation: form.inSlides || form.isNew,
  };
}

/** The day on Italy's calendar, as the device's own date. */
export function findBirthDate({ DOB }: CustomerProfile): Date | null {
  const date = DateHelper.JsonToDate(DOB, true);
  return date && date.getFullYear() > LAST_YEAR_OF_NOBODY ? date : null;
}

export function readCustomer(profile: CustomerProfile, isNew: boolean, password = ''): CustomerEntry {
  const address: Partial<CustomerAddress> = profile.Address.at(0) ?? {};
  const birth = findBirthDate(profile);
  return {
    name: textOf(profile.Name),
    surname: textOf(profile.SurnameLegalName),
    passwordGroup: { password },
    email: textOf(profile.Email),
    gender: isNew ? '' : textOf(profile.Gender),
    birthDate: birth && toField(birth),
    phone_mobile: textOf(profile.MobilePhone),
    invitation_code: '',
    streetType: textOf(address.StreetType),
    streetName: textOf(address.StreetName),
    houseNumber: textOf(address.HouseNumber),
    city: textOf(address.City),
    zipCode: textOf(address.ZipCode),
    nation: textOf(address.Nation),
    province: textOf(address.Province),
    consensus_partner: !!profile.ConsensusToThirdPartyPrivacy,
    consensus_profiling: !!profile.ConsensusToProfiling,
    consensus_kdr: !!profile.ConsensusToMarketingInformation,
  };
}

export const NO_CUSTOMER: CustomerEntry = readCustomer(new CustomerProfile(), true);

/** For the operator, who wants something in every part of an address. */
export function writeCustomer(entry: CustomerEntry, profile: CustomerProfile): CustomerFormValues {
  return {
    ...entry,
    gender: entry.gender === '' ? null : Number(entry.gender),
    birthDate: entry.birthDate && fromField(entry.birthDate),
    phone_mobile: joinPhone(entry.phone_mobile),
    streetType: keyOf(entry.streetType, 0),
    nation: keyOf(entry.nation, 0),
    province: keyOf(entry.province, -1),
    streetName: entry.streetName || '-',
    houseNumber: entry.houseNumber || '-',
    city: entry.city || '-',
    zipCode: entry.zipCode || '-',
    consensus_program: !!profile.ConsensusForProcessingOfPersonalData,
  };
}

/** The record as the operator has it once it is saved. */
export function withChanges(profile: CustomerProfile, sent: CustomerFormValues): CustomerProfile {
  const { streetType: StreetType, streetName: StreetName, houseNumber: HouseNumber } = sent;
  const { city: City, zipCode: ZipCode, nation: Nation, province: Province } = sent;
  return CustomerProfile.CleanAddressData({
    ...profile,
    Gender: sent.gender,
    DOB: sent.birthDate ? DateHelper.DateToJsonItaly(sent.birthDate) : '',
    MobilePhone: sent.phone_mobile,
    Address: [{ StreetType, StreetName, HouseNumber, City, ZipCode, Nation, Province }, ...profile.Address.slice(1)],
    ConsensusToThirdPartyPrivacy: sent.consensus_partner,
    ConsensusToProfiling: sent.consensus_profiling,
    ConsensusToMarketingInformation: sent.consensus_kdr,
  })!;
}

/** Whether other consents were sent than the record had. */
export const hasOtherConsents = (sent: CustomerFormValues, profile: CustomerProfile): boolean =>
  sent.consensus_profiling !== !!profile.ConsensusToProfiling ||
  sent.consensus_partner !== !!profile.ConsensusToThirdPartyPrivacy ||
  sent.consensus_kdr !== !!profile.ConsensusToMarketingInformation;
