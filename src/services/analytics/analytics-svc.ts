import { inject, Injectable, Injector } from '@angular/core';
import type { AnalyticsHomeAction, AnalyticsLanguage, AnalyticsValue } from '~/models/analytics/analytics-value';
import type { PushPayload } from '~/models/analytics/push-message';
import type { ScreenData } from '~/models/analytics/screen-data';
import type { SearchFilter } from '~/models/booking/search/search-filter';
import type { PushFlag } from '~/models/device/device-settings';
import type { JourneySide } from '~/models/reference/journey-enums';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { TraceablePage } from '~/services/ui/navigation/traceable-page';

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

  trackBookingFlow_search(): Promise<void> {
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
