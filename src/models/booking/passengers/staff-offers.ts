import type { EmployeeOffer } from '~/models/customer/agent';
import { EmployeeOffersType } from '~/models/reference/employee-offer-cls-of-svc';
import type { JourneyPaxs } from './passengers';
import { ONE_ADULT } from './passengers';

/** The names of the staff offers, the same in every language. */
export const staffOfferNames: Readonly<Record<EmployeeOffersType, string>> = {
  [EmployeeOffersType.tirvolavoro]: 'Tirvo Lavoro',
  [EmployeeOffersType.tirvoPass]: 'Tirvo Pass',
  [EmployeeOffersType.tirvoPerTre]: 'Tirvo Per Tre',
};

const adults = (adult: number): JourneyPaxs => ({ ...ONE_ADULT, adult });

/** The passengers that a staff offer allows in place of these, or null when these may stay. Dogs never come along. */
export function fitToStaffOffer(
  paxs: JourneyPaxs,
  type: EmployeeOffersType | null,
  offers: readonly EmployeeOffer[],
): JourneyPaxs | null {
  if (type === EmployeeOffersType.tirvolavoro) return adults(1);
  if (type !== EmployeeOffersType.tirvoPass && type !== EmployeeOffersType.tirvoPerTre) return null;
  const contacts = offers.find(({ OfferType }) => OfferType === type)?.Contacts.length ?? 0;
  const most = type === EmployeeOffersType.tirvoPerTre ? Math.min(contacts, 3) : contacts;
  const { adult, young, senior, child, infant, pet } = paxs;
  if (adult + young + senior + child + infant > most) return adults(most);
  return pet > 0 ? { ...paxs, pet: 0 } : null;
}
