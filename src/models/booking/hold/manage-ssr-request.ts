import type { ManageSSRBody } from '~/models/api/booking-messages';
import type { Journey } from '~/models/api/booking-records';
import type { Cart } from '~/models/booking/cart/cart';
import { BaseModel } from '~/models/common/base-model';

/** Asks to sell one special service, such as a place on a boat, to everybody who travels. */
export class ManageSSRRequest extends BaseModel {
  Segments: ManageSSRBody['Segments'] = [];

  /** Takes the segments of the journeys held on which the service can be had. */
  compose(SSRCode: string, cart: Cart, passengerCount: number, journeys: readonly Journey[]): void {
    const PaxSSRs = Array.from({ length: passengerCount }, (_, PassengerNumber) => ({
      State: 0,
      SSRCode,
      Quantity: 1,
      PassengerNumber,
    }));
    const isSold = (code: string) => code.toLowerCase() === SSRCode.toLowerCase();
    this.Segments = journeys.flatMap(({ JourneySellKey, Segments }) => {
      const departures = Segments.filter(({ AvailableSSRs }) => AvailableSSRs?.some((ssr) => isSold(ssr.SSRCode))).map(
        ({ DepartureStation }) => DepartureStation,
      );
      if (departures.length === 0) return [];
      return cart
        .getSegmentsInJourney(JourneySellKey, departures)
        .map(({ segmentKey }) => ({ PaxSSRs, SegmentSellKey: segmentKey }));
    });
  }
}
