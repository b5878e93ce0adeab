import { Component, input } from '@angular/core';
import type { Observable } from 'rxjs';
import { EntryView } from '~/components/ui/entry-view/entry-view';
import { AnalyticsTicketAction } from '~/models/analytics/analytics-value';
import type { ManageLoungeAnswer } from '~/models/api/booking-messages';
import type { Cart } from '~/models/booking/cart/cart';
import { asList } from '~/models/reference/content-nodes';
import type { LoungeEligibleData } from '~/models/ticket/ancillary-offers';
import { ManageLoungeRequest } from '~/models/ticket/manage-lounge-request';
import type { OfferSession } from '~/pages/ticket/ticket-offer-ext/offer-entry-page';
import { OfferEntryPage } from '~/pages/ticket/ticket-offer-ext/offer-entry-page';

interface TicketLoungeParams {
  readonly loungeData?: LoungeEligibleData;
}
type BookingWithLounge = NonNullable<ManageLoungeAnswer['Booking']>;

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    TicketLoungeExtPage: TicketLoungeParams;
  }
}

/** Adds lounges to the journeys of a ticket, and leads on to their payment. */
@Component({
  selector: 'page-ticket-lounge-ext',
  imports: [EntryView],
  templateUrl: '../ticket-offer-ext/offer-entry-page.html',
})
export class TicketLoungeExtPage extends OfferEntryPage<LoungeEligibleData, BookingWithLounge> {
  /** Analytics has no name for it. */
  override readonly analyticsCfg = { disableScreenAutoTracking: true };

  readonly params = input<TicketLoungeParams>({});

  protected readonly action = AnalyticsTicketAction.TicketLounge;
  protected readonly loadingKey = 'TICKET.MANAGE_LOUNGE_FROM_DLINK';

  protected takeOffer(): LoungeEligibleData | null {
    const { loungeData } = this.params();
    return loungeData ? { ...loungeData, acquisitionChannel: this.phone, interactionChannel: this.phone } : null;
  }

  protected manage(offer: LoungeEligibleData): Observable<ManageLoungeAnswer> {
    const request = new ManageLoungeRequest();
    request.compose(offer);
    return this.bookingSvc.manageLounge(request);
  }

  protected addPrices(offer: LoungeEligibleData, { CostForPax, Journeys }: BookingWithLounge): LoungeEligibleData {
    const seat = Journeys?.[0].Segments[0];
    if (!CostForPax || !seat) throw new Error('The lounge has no price');
    const travellers = Math.max(1, asList(seat.PaxSeats).length);
    const costToExpose = asList(CostForPax).map(({ CurrencyCode, Cost, DepartureStation }) => ({
      currency: CurrencyCode,
      cost: Cost,
      costTotal: Cost * travellers,
      stationCode: DepartureStation,
    }));
    return { ...offer, costToExpose };
  }

  protected findSellKeys({ departureStations }: LoungeEligibleData, { Journeys }: BookingWithLounge): string[] {
    return (Journeys ?? [])
      .filter(({ Segments: [first] }) => departureStations.includes(first.DepartureStation))
      .map(({ JourneySellKey }) => JourneySellKey);
  }

  protected setSession({ ticket, journeyViews, sellKeys }: OfferSession, offer: LoungeEligibleData): Cart {
    return this.storeHelper.setSessionEditJourneyLounge(ticket, journeyViews, sellKeys, offer);
  }
}
