import type { Signal } from '@angular/core';
import { computed, linkedSignal } from '@angular/core';
import { Currency } from '~/models/common/currency';
import type { ResultPrefs } from '~/models/booking/journeys/result-prefs';
import { SearchRequest } from '~/models/booking/search/search-request';
import { JourneySide } from '~/models/reference/journey-enums';
import { ConnectionType } from '~/models/reference/content/sea-connections';
import { whileShown } from '~/services/ui/navigation/while-shown';
import { storeCart, storeSearchReq } from '~/store/booking/booking-selectors';

export interface BookingResultsParams {
  readonly side: JourneySide;
  /** What the trains must fit, beside the search. */
  readonly resultPrefs?: ResultPrefs;
}

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    BookingResultsPage: BookingResultsParams;
  }
}

/** For which side of which booking a results page finds trains. */
export class ResultsSession {
  readonly side = computed(() => this.params().side);
  readonly isOutBound = computed(() => this.side() === JourneySide.Outbound);
  /** Until the traveller searches another outbound day. */
  readonly resultPrefs = linkedSignal<ResultPrefs>(() => this.params().resultPrefs ?? {});

  readonly cart = whileShown(storeCart);
  readonly identity = computed(() => this.cart().identity);
  private readonly lastSearch = whileShown(storeSearchReq);
  readonly searchReq = computed(() => this.lastSearch() ?? new SearchRequest());

  readonly seaConnSSRInfo = computed(() =>
    this.identity().isSessionEditOrCancel() ? this.cart().seaConnectionInfo : this.searchReq().InfoBoat,
  );
  /** The journey that another one replaces. */
  readonly journeyInTicket = computed(() => {
    const identity = this.identity();
    const ticket = identity.isSessionEditJourney() ? identity.ticket : null;
    return (this.isOutBound() ? ticket?.journeyOut : ticket?.journeyIn) ?? null;
  });

  readonly canShowChangeTimeDP = computed(() => this.identity().isSessionEditJourneyChangeTime());
  readonly canShowBestPriceDP = computed(
    () => !this.canShowChangeTimeDP() && !this.identity().isSessionEditJourneyLeaveNow(),
  );
  readonly isSearchWithPet = computed(() => SearchRequest.HasAncillaryPet(this.searchReq()));
  readonly hasPromoCodeTyped = computed(() => SearchRequest.HasPromocodeTyped(this.searchReq()));
  readonly boatKind = computed(() => {
    const boat = this.seaConnSSRInfo();
    return boat && (boat.connectionType === ConnectionType.Hydrofoil ? 'Hydrofoil' : 'Ferry');
  });
  readonly fareKeySelectable = computed(() => {
    const isPaidInPoints = this.identity().ticket?.currency === Currency.LoyaltyPoint;
    return isPaidInPoints ? this.journeyInTicket()?.fareElected.FareBasisCode : null;
  });

  constructor(private readonly params: Signal<BookingResultsParams>) {}
}
