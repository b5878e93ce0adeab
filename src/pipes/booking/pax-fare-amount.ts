import type { PipeTransform } from '@angular/core';
import { Pipe } from '@angular/core';
import type { Fare } from '~/models/api/booking-records';
import { Currency } from '~/models/common/currency';
import type { BookingIdentity } from '~/models/booking/booking-identity';
import { ProductClass } from '~/models/booking/fares/product-catalogue';

export interface PaxFareAmount {
  readonly amount: number;
  /** The price before the discount; 0 when there is none to show. */
  readonly oldPriceToShow: number;
  /** The amount is the price of the whole journey, not that of one passenger. */
  readonly exposeJourneyPrice: boolean;
}

const LOUNGE_COMPARTMENTS = [ProductClass.Brenvik, ProductClass.Brenvik2];

@Pipe({ name: 'paxFareAmount' })
export class PaxFareAmountPipe implements PipeTransform {
  transform(fare: Fare | null | undefined, paxType: string, identity: BookingIdentity): PaxFareAmount {
    const paxFare = fare?.PaxFares?.find(({ PaxType }) => PaxType === paxType);
    if (!fare || !paxFare) return { amount: 0, oldPriceToShow: 0, exposeJourneyPrice: false };

    const exposeJourneyPrice =
      identity.currency === Currency.LoyaltyPoint && LOUNGE_COMPARTMENTS.includes(fare.ProductClass);
    const [amount, fullPrice] = exposeJourneyPrice
      ? [fare.DiscountedFarePrice, fare.FullFarePrice]
      : [paxFare.DiscountedPaxFarePrice, paxFare.FullPaxFarePrice];
    const hasOldPrice = identity.isSessionBuyTicket() && fullPrice !== amount;
    return { amount, oldPriceToShow: hasOldPrice ? fullPrice : 0, exposeJourneyPrice };
  }
}
