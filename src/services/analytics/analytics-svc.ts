import { inject, Injectable, Injector } from '@angular/core';
import type {
  AnalyticsAncillaryAction,
  AnalyticsHomeAction,
  AnalyticsLanguage,
  AnalyticsTicketAction,
  AnalyticsValue,
} from '~/models/analytics/analytics-value';
import type { PushPayload } from '~/models/analytics/push-message';
import type { ScreenData } from '~/models/analytics/screen-data';
import type { Cart } from '~/models/booking/cart/cart';
import type { Promocode } from '~/models/booking/search/route';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import type { SearchRequest } from '~/models/booking/search/search-request';
import type { CustomerFormValues } from '~/models/customer/customer-upsert-request';
import type { PushFlag } from '~/models/device/device-settings';
import type { JourneySide } from '~/models/reference/journey-enums';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import type { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import type { Ticket } from '~/models/ticket/ticket';
import type { RideRequestMode, RideSide } from '~/models/travel/ride';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

/** What a registration or profile form tells about consents. */
export type ConsentForm = Pick<
  CustomerFormValues,
  'email' | 'consensus_kdr' | 'consensus_profiling' | 'consensus_partner'
>;

const reported = (): Promise<void> => Promise.resolve();

/**
 * Reports what travellers see and do. No analytics SDK is connected yet, so every report ends at once.
 * Nobody waits for a report, and none may ever fail into a screen.
 */
@Injectable({ providedIn: 'root' })
export class AnalyticsSvc {
  private readonly injector = inject(Injector);

  /** From here on each page reports its screen whenever it comes into view. Asked again, nothing changes. */
  initOnPlatformReady(): void {
    document.addEventListener('ionViewDidEnter', this.reportPage, { capture: true });
  }

  setCurrentScreen(_screen: ScreenData): Promise<void> {
    return reported();
  }

  trackAuthUser(): void {}

  trackEventLogin(_justRegistered = false): Promise<void> {
    return reported();
  }

  trackEventLogout(_wasCustomerLogged: boolean): Promise<void> {
    return reported();
  }

  trackEventSignUp(_form: ConsentForm): Promise<void> {
    return reported();
  }

  /** When a saved profile has other consents than before. */
  trackEventConsentChanges(_form: ConsentForm): Promise<void> {
    return reported();
  }

  trackEventBootFailedBannedIP(): Promise<void> {
    return reported();
  }

  trackEventAppRebootClick(): Promise<void> {
    return reported();
  }

  trackEventReleaseObsoleteClick(): Promise<void> {
    return reported();
  }

  trackHeaderMenuInteraction(_value: AnalyticsValue): Promise<void> {
    return reported();
  }

  trackEventHomeClick(_action: AnalyticsHomeAction): Promise<void> {
    return reported();
  }

  /** The position among the latest searches, from 1. */
  trackHistorySearchByPosition(_position: number): Promise<void> {
    return reported();
  }

  /** Without a request, the booking's own. */
  trackBookingFlow_search(_request?: SearchRequest): Promise<void> {
    return reported();
  }

  /** Whenever results are shown, also those of another filter. */
  trackEventRouteSearch(): Promise<void> {
    return reported();
  }

  trackFilterSearch(_filter: SearchFilter): Promise<void> {
    return reported();
  }

  /** Without a side, the second argument tells it. */
  trackBookingFlow_resultsBySide(_side: JourneySide | null, _isOutbound: boolean): Promise<void> {
    return reported();
  }

  trackBookingFlow_upsellFareBySide(_side: JourneySide | null, _isOutbound: boolean): Promise<void> {
    return reported();
  }

  trackBookingFlow_passengers(): Promise<void> {
    return reported();
  }

  trackBookingFlow_payment(): Promise<void> {
    return reported();
  }

  /** After a purchase, and after a ticket or one of its journeys was cancelled. */
  trackBookingFlow_success(_ticket: Ticket): Promise<void> {
    return reported();
  }

  /** Once the booking is finalised, whatever was paid: with a copy of the cart. */
  trackSuccessTicketPurchase(
    _ticket: Ticket,
    _promocode: Promocode | null,
    _cart: Cart,
    _request: SearchRequest | null,
  ): Promise<void> {
    return reported();
  }

  /** The code of the station that has the lounge. */
  trackEventAncillaryLounge(
    _action: AnalyticsAncillaryAction.Add | AnalyticsAncillaryAction.Remove,
    _station: string,
  ): Promise<void> {
    return reported();
  }

  trackEventAncillaryUpgrade(
    _action: Exclude<
      AnalyticsAncillaryAction,
      AnalyticsAncillaryAction.ChangeSeat | AnalyticsAncillaryAction.ChangeSeatFree
    >,
  ): Promise<void> {
    return reported();
  }

  trackEventAncillaryChangeSeat(
    _action: AnalyticsAncillaryAction.ChangeSeat | AnalyticsAncillaryAction.ChangeSeatFree,
  ): Promise<void> {
    return reported();
  }

  trackViewTicketDetail(): Promise<void> {
    return reported();
  }

  /** Ticket and journey only where the action belongs to one of several. */
  trackEventTicketAction(
    _action: AnalyticsTicketAction | TicketOperation,
    _ticket: Ticket | null = null,
    _journey: TicketJourney | null = null,
  ): Promise<void> {
    return reported();
  }

  trackEventLeaveNowClick(): Promise<void> {
    return reported();
  }

  trackEventUberService(
    _pageContext: 'success' | 'riepilogo',
    _option: { side: RideSide; station: { name: string } },
    _mode: RideRequestMode,
  ): Promise<void> {
    return reported();
  }

  /** The `analytics` text of a piece of content of the on-board portal. */
  trackEventTirvoLiveClick(_analytics: string): Promise<void> {
    return reported();
  }

  trackEventChangeLanguage(_language: AnalyticsLanguage): Promise<void> {
    return reported();
  }

  /** The event; the property of the traveller is `trackNotificationToggle`. */
  trackEventNotification(_flag: PushFlag, _enabled: boolean): Promise<void> {
    return reported();
  }

  trackNotificationToggle(_flag: PushFlag, _enabled: boolean): Promise<void> {
    return reported();
  }

  trackUTMCampaign(_push: PushPayload): Promise<void> {
    return reported();
  }

  /** Only of pages on the stack: windows are reported by whoever opens them. */
  private readonly reportPage = ({ target }: Event): void => {
    try {
      const page = this.injector
        .get(PageStack)
        .views()
        .find(({ element }) => element === target)?.instance;
      if (!(page instanceof TraceablePage) || page.analyticsCfg.disableScreenAutoTracking) return;
      this.setCurrentScreen(page.getTraceableData()).catch(() => undefined);
    } catch {
      // The page goes on without its report.
    }
  };
}
