import { inject, Injectable, Injector } from '@angular/core';
import { Store } from '@ngrx/store';
import { AppGlobals } from '~/config/app-globals';
import type { Reports } from '~/models/analytics/analytics-report';
import type { AnalyticsSnapshot } from '~/models/analytics/analytics-snapshot';
import type {
  AnalyticsAncillaryAction,
  AnalyticsHomeAction,
  AnalyticsLanguage,
  AnalyticsTicketAction,
  AnalyticsValue,
} from '~/models/analytics/analytics-value';
import type { PushPayload } from '~/models/analytics/push-message';
import type { ScreenData } from '~/models/analytics/screen-data';
import type { ConsentForm } from '~/models/analytics/user-reports';
import type { Cart } from '~/models/booking/cart/cart';
import { CurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import type { Promocode } from '~/models/booking/search/route';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import type { SearchRequest } from '~/models/booking/search/search-request';
import type { PushFlag } from '~/models/device/device-settings';
import type { JourneySide } from '~/models/reference/journey-enums';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import type { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import type { Ticket } from '~/models/ticket/ticket';
import type { RideRequestMode, RideSide } from '~/models/travel/ride';
import { AuthSvc } from '~/services/customer/auth-svc';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';
import { storeBooking } from '~/store/booking/booking-selectors';
import { AdvertiserSvc } from './advertiser-svc';
import type { AnalyticsReporter } from './analytics-reporter';

/**
 * Reports what travellers see and do. Nobody waits for a report, and none ever fails into a screen. In a browser nothing
 * happens at all; a phone loads what composes the reports when the first one is made.
 */
@Injectable({ providedIn: 'root' })
export class AnalyticsSvc {
  private readonly injector = inject(Injector);
  private reporter?: Promise<AnalyticsReporter>;

  /** From here on each page reports its screen whenever it comes into view, once however often the app was started. */
  initOnPlatformReady(): void {
    if (!AppGlobals.platform.isDevice) return;
    void this.guard(() => this.loadReporter());
    document.addEventListener('ionViewDidEnter', this.reportPage, { capture: true });
  }

  setCurrentScreen(screen: ScreenData): Promise<void> {
    return this.report((reports, now) => reports.setCurrentScreen(now, screen));
  }

  trackAuthUser(): void {
    void this.onPhone((reporter, now) => reporter.trackAuthUser(now, this.injector.get(AdvertiserSvc).IDFA));
  }

  trackEventLogin(justRegistered = false): Promise<void> {
    return this.report((reports, now) => reports.trackEventLogin(now, justRegistered));
  }

  trackEventLogout(wasCustomerLogged: boolean): Promise<void> {
    return this.report((reports, now) => reports.trackEventLogout(now, wasCustomerLogged));
  }

  trackEventSignUp(form: ConsentForm): Promise<void> {
    return this.report((reports, now) => reports.trackEventSignUp(now, form));
  }

  /** When a saved profile has other consents than before. */
  trackEventConsentChanges(form: ConsentForm): Promise<void> {
    return this.report((reports, now) => reports.trackEventConsentChanges(now, form));
  }

  trackEventBootFailedBannedIP(): Promise<void> {
    return this.report((reports) => reports.trackEventBootFailedBannedIP());
  }

  trackEventAppRebootClick(): Promise<void> {
    return this.report((reports) => reports.trackEventAppRebootClick());
  }

  trackEventReleaseObsoleteClick(): Promise<void> {
    return this.report((reports) => reports.trackEventReleaseObsoleteClick());
  }

  trackHeaderMenuInteraction(value: AnalyticsValue): Promise<void> {
    return this.report((reports, now) => reports.trackHeaderMenuInteraction(now, value));
  }

  trackEventHomeClick(action: AnalyticsHomeAction): Promise<void> {
    return this.report((reports, now) => reports.trackEventHomeClick(now, action));
  }

  /** The position among the latest searches, from 1. */
  trackHistorySearchByPosition(position: number): Promise<void> {
    return this.report((reports, now) => reports.trackHistorySearchByPosition(now, position));
  }

  /** Without a request, the booking's own. */
  trackBookingFlow_search(request?: SearchRequest): Promise<void> {
    return this.report((reports, now) => reports.trackBookingFlow_search(now, request));
  }

  /** Whenever results are shown, also those of another filter. */
  trackEventRouteSearch(): Promise<void> {
    return this.report((reports, now) => reports.trackEventRouteSearch(now));
  }

  trackFilterSearch(filter: SearchFilter): Promise<void> {
    return this.report((reports, now) => reports.trackFilterSearch(now, filter));
  }

  /** Without a side, the second argument tells it. */
  trackBookingFlow_resultsBySide(side: JourneySide | null, isOutbound: boolean): Promise<void> {
    return this.report((reports, now) => reports.trackBookingFlow_resultsBySide(now, side, isOutbound));
  }

  trackBookingFlow_upsellFareBySide(side: JourneySide | null, isOutbound: boolean): Promise<void> {
    return this.report((reports, now) => reports.trackBookingFlow_upsellFareBySide(now, side, isOutbound));
  }

  trackBookingFlow_passengers(): Promise<void> {
    return this.report((reports, now) => reports.trackBookingFlow_passengers(now));
  }

  trackBookingFlow_payment(): Promise<void> {
    return this.report((reports, now) => reports.trackBookingFlow_payment(now));
  }

  /** After a purchase, and after a ticket or one of its journeys was cancelled. */
  trackBookingFlow_success(ticket: Ticket): Promise<void> {
    return this.report((reports, now) => reports.trackBookingFlow_success(now, ticket));
  }

  /** Once the booking is finalised, whatever was paid: with a copy of the cart. */
  trackSuccessTicketPurchase(
    ticket: Ticket,
    promocode: Promocode | null,
    cart: Cart,
    _request: SearchRequest | null,
  ): Promise<void> {
    return this.report((reports, now) => reports.trackSuccessTicketPurchase(now, ticket, promocode, cart));
  }

  /** The code of the station that has the lounge. */
  trackEventAncillaryLounge(
    action: AnalyticsAncillaryAction.Add | AnalyticsAncillaryAction.Remove,
    station: string,
  ): Promise<void> {
    return this.report((reports, now) => reports.trackEventAncillaryLounge(now, action, station));
  }

  trackEventAncillaryUpgrade(
    action: Exclude<
      AnalyticsAncillaryAction,
      AnalyticsAncillaryAction.ChangeSeat | AnalyticsAncillaryAction.ChangeSeatFree
    >,
  ): Promise<void> {
    return this.report((reports, now) => reports.trackEventAncillaryUpgrade(now, action));
  }

  trackEventAncillaryChangeSeat(
    action: AnalyticsAncillaryAction.ChangeSeat | AnalyticsAncillaryAction.ChangeSeatFree,
  ): Promise<void> {
    return this.report((reports, now) => reports.trackEventAncillaryChangeSeat(now, action));
  }

  trackViewTicketDetail(): Promise<void> {
    return this.report((reports, now) => reports.trackViewTicketDetail(now));
  }

  /** Ticket and journey only where the action belongs to one of several. */
  trackEventTicketAction(
    action: AnalyticsTicketAction | TicketOperation,
    ticket: Ticket | null = null,
    journey: TicketJourney | null = null,
  ): Promise<void> {
    return this.report((reports, now) => reports.trackEventTicketAction(now, action, ticket, journey));
  }

  trackEventLeaveNowClick(): Promise<void> {
    return this.report((reports) => reports.trackEventLeaveNowClick());
  }

  trackEventUberService(
    pageContext: 'success' | 'riepilogo',
    option: { side: RideSide; station: { name: string } },
    mode: RideRequestMode,
  ): Promise<void> {
    return this.report((reports, now) => reports.trackEventUberService(now, pageContext, option, mode));
  }

  /** The `analytics` text of a piece of content of the on-board portal. */
  trackEventTirvoLiveClick(analytics: string): Promise<void> {
    return this.report((reports, now) => reports.trackEventTirvoLiveClick(now, analytics));
  }

  trackEventChangeLanguage(language: AnalyticsLanguage): Promise<void> {
    return this.report((reports, now) => reports.trackEventChangeLanguage(now, language));
  }

  /** The event; the property of the traveller is `trackNotificationToggle`. */
  trackEventNotification(flag: PushFlag, enabled: boolean): Promise<void> {
    return this.report((reports, now) => reports.trackEventNotification(now, flag, enabled));
  }

  trackNotificationToggle(flag: PushFlag, enabled: boolean): Promise<void> {
    return this.onPhone((reporter) => reporter.trackNotificationToggle(flag, enabled));
  }

  trackUTMCampaign(push: PushPayload): Promise<void> {
    return this.report((reports, now) => reports.trackUTMCampaign(now, push));
  }

  /** Only of pages on the stack: windows are reported by whoever opens them. */
  private readonly reportPage = ({ target }: Event): void => {
    // The page hears the same event after this listener, and may only then know what it shows.
    queueMicrotask(() => {
      void this.guard(() => {
        const views = this.injector.get(PageStack).views();
        const page = views.find(({ element }) => element === target)?.instance;
        if (!(page instanceof TraceablePage) || page.analyticsCfg.disableScreenAutoTracking) return;
        return this.setCurrentScreen(page.getTraceableData());
      });
    });
  };

  private report(compose: (reports: AnalyticsReporter['reports'], now: AnalyticsSnapshot) => Reports): Promise<void> {
    return this.onPhone((reporter, now) => reporter.log(compose(reporter.reports, now), now));
  }

  private async onPhone(run: (reporter: AnalyticsReporter, now: AnalyticsSnapshot) => Promise<unknown>): Promise<void> {
    if (!AppGlobals.platform.isDevice) return;
    await this.guard(async () => {
      const now = this.takeSnapshot();
      await run(await this.loadReporter(), now);
    });
  }

  /** All reports wait for one promise, so that they leave in the order of the calls. */
  private loadReporter(): Promise<AnalyticsReporter> {
    this.reporter ??= import('./analytics-reporter').then(async (file) => {
      const reporter = this.injector.get(file.AnalyticsReporter);
      await reporter.followConsent(() => this.trackAuthUser());
      return reporter;
    });
    return this.reporter;
  }

  private async guard(report: () => unknown): Promise<void> {
    try {
      await report();
    } catch (failure) {
      if (ngDevMode) console.warn('Analytics was not told', failure);
    }
  }

  private takeSnapshot(): AnalyticsSnapshot {
    const auth = this.injector.get(AuthSvc);
    return {
      booking: this.injector.get(Store).selectSignal(storeBooking)(),
      currentIdentity: CurrentBookingIdentity,
      auth: auth.currentInfo,
      isCustomerLogged: auth.isCustomerLogged(),
      settings: this.injector.get(SettingsSvc).currentData ?? null,
    };
  }
}
