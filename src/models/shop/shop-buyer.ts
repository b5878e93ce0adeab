import type { JourneyPaxs, Passenger } from '~/models/booking/passengers/passengers';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { PaxType } from '~/models/booking/passengers/pax-type';

type BuyerFields = 'name' | 'surname' | 'email' | 'phone' | 'legalName' | 'partitaIva';

/** Whoever will hold the travel pack, as the one passenger of the shop's cart. */
export const asShopPassengers = (buyer: Partial<Pick<Passenger, BuyerFields>>): JourneyPaxs => ({
  ...ONE_ADULT,
  passengers: [
    { name: '', surname: '', email: '', phone: '', ...buyer, paxType: PaxType.Adult, usercode: '', passengerNumber: 0 },
  ],
});
