import { EmployeeOffersType } from '~/models/reference/employee-offer-cls-of-svc';
import type { JourneyPaxs } from './passengers';
import { ONE_ADULT } from './passengers';
import { fitToStaffOffer } from './staff-offers';

const { tirvolavoro, tirvoPass, tirvoPerTre } = EmployeeOffersType;

describe('passengers on a staff offer', () => {
  const offerOf = (OfferType: number, count: number) => ({ OfferType, Contacts: Array(count).fill({}) });

  it.each<[string, EmployeeOffersType | null, number, Partial<JourneyPaxs>, number | null]>([
    ['always one', tirvolavoro, 5, { adult: 3, pet: 1 }, 1],
    ['as many as the contacts', tirvoPass, 4, { adult: 2, child: 2 }, null],
    ['no more than the contacts', tirvoPass, 4, { adult: 3, infant: 2 }, 4],
    ['never more than three', tirvoPerTre, 5, { adult: 2, senior: 2 }, 3],
    ['a dog takes no place, and stays at home', tirvoPerTre, 5, { adult: 3, pet: 1 }, 3],
    ['an offer that the customer does not have', tirvoPass, 0, { adult: 1 }, 0],
    ['public fares', null, 5, { adult: 9 }, null],
  ])('%s', (_, type, contacts, paxs, adult) => {
    const offers = contacts > 0 && type !== null ? [offerOf(type, contacts)] : [];
    const fitted = fitToStaffOffer({ ...ONE_ADULT, ...paxs }, type, offers);
    expect(fitted).toEqual(adult === null ? null : { ...ONE_ADULT, adult });
  });
});
