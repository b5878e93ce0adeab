import type { Fare } from '~/models/api/booking-records';
import { ChargeType } from '~/models/booking/charges/fee-code';
import type { PaxType } from '~/models/booking/passengers/pax-type';
import type { FareInfo } from '~/models/reference/content/fare-grid';
import { FareBasisFlag } from './fare-basis-flag';
import { findPaxFare } from './pax-fare';

/** Promotions that are made for single customers come as fares of their own or as promo codes. */

export const isPromoFare = ({ fareBasis }: FareInfo): boolean => fareBasis[FareBasisFlag.PromoCrm] === 'Y';

export function hasPromoCode(fare: Fare, paxType: PaxType): boolean {
  const charges = findPaxFare(fare, paxType)?.BookingServiceCharges ?? [];
  return charges.some(({ ChargeType: type }) => type === ChargeType.PromotionDiscount);
}
