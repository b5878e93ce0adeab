import { inject, Injectable } from '@angular/core';
import type { GetBookingAnswer } from '~/models/api/booking-messages';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { VyxSSRListSvc } from '~/services/reference/content/vyx-ssr-list-svc';

export interface PassbookBenefits {
  readonly fastTrack: 'Y' | 'N';
  readonly lounge: 'Y' | 'N';
  /** Of the travel class. */
  readonly name: string;
}

/** Tells what a passenger's pass for the wallet promises at the station of departure. */
@Injectable({ providedIn: 'root' })
export class BenefitSvc {
  private readonly ssrListSvc = inject(VyxSSRListSvc);

  getPassbookBenefits(
    journey: TicketJourney,
    { Booking }: GetBookingAnswer,
    passengerNumber: number,
  ): PassbookBenefits {
    const passenger = Booking.Passengers?.find(({ PassengerNumber }) => PassengerNumber === passengerNumber);
    const fees = passenger?.PassengerFees ?? [];
    const ssrCodes = fees.flatMap(({ SSRCode }) => SSRCode ?? []);
    const feeCodes = fees.flatMap(({ FeeCode }) => FeeCode ?? []);
    const has = (type: 'lounge' | 'fastTrack') =>
      this.ssrListSvc.filterByType(type, journey.dep.code, ssrCodes, feeCodes).length > 0 ? 'Y' : 'N';
    const productClass = journey.productUpgradeInfo?.productClassCode ?? journey.fareElected.ProductClass;
    return {
      fastTrack: has('fastTrack'),
      lounge: has('lounge'),
      name: ProductCatalogue.find(({ key }) => key === productClass)?.name ?? '',
    };
  }
}
