import { inject, Injectable } from '@angular/core';
import { ENV } from '~/config/env';
import { AnalyticsDataLayerHelper } from '~/models/analytics/analytics-data-layer-helper';
import type { ReportBundle, Reports } from '~/models/analytics/analytics-report';
import type { AnalyticsSnapshot } from '~/models/analytics/analytics-snapshot';
import { AnalyticsUserProperty } from '~/models/analytics/analytics-user-property';
import * as bookingReports from '~/models/analytics/booking-reports';
import { CmpStatusHelper, CmpVendor } from '~/models/analytics/consent-status';
import * as userReports from '~/models/analytics/user-reports';
import { yesOrNo } from '~/models/analytics/yes-or-no';
import { PushFlag } from '~/models/device/device-settings';
import { AnalyticsPlugin } from './analytics-plugin';
import { DidomiSvc } from './didomi-svc';

/** A consent SDK that does not answer must not keep reports in memory for ever. */
const CONSENT_PATIENCE_MSEC = 10_000;

/** Composes reports and hands them to the phone's analytics plugin, if the traveller allows it. Only a phone loads this file. */
@Injectable({ providedIn: 'root' })
export class AnalyticsReporter {
  readonly reports = { ...userReports, ...bookingReports };

  private readonly helperDataLayer = new AnalyticsDataLayerHelper();

  private readonly plugin = inject(AnalyticsPlugin);
  private readonly didomiSvc = inject(DidomiSvc);
  private isRefused = false;

  /**
   * Ends when the traveller's choice is known. From then on nothing leaves without consent; where no consent SDK asks for
   * it, everything does. While that keeps silent, the plugin stays as the last choice has left it. The function runs when
   * consent is regained: analytics may not know yet who is logged in.
   */
  async followConsent(onRegained: () => void): Promise<void> {
    const { enabled } = ENV.GOOGLE_ANALYTICS;
    await Promise.race([
      this.didomiSvc.whenRead(),
      new Promise((resolve) => setTimeout(resolve, CONSENT_PATIENCE_MSEC)),
    ]);
    if (!this.didomiSvc.IsPluginEnabled) void this.setTrackingEnabled(enabled);
    let mayBeOff = !this.didomiSvc.userStatus;
    this.didomiSvc.notifier.subscribe((status) => {
      this.isRefused = !CmpStatusHelper.IsVendorEnabled(CmpVendor.GoogleAnalytics, status);
      void this.setTrackingEnabled(enabled && !this.isRefused);
      if (mayBeOff && !this.isRefused) onRegained();
      mayBeOff = this.isRefused;
    });
  }

  setTrackingEnabled(enabled: boolean): Promise<boolean> {
    return this.plugin.setEnabled(enabled);
  }

  async logEvent(name: string, params: ReportBundle): Promise<boolean> {
    return !this.isRefused && this.plugin.logEvent(name, params);
  }

  async setUserProperty(key: AnalyticsUserProperty, value: string): Promise<boolean> {
    return !this.isRefused && this.plugin.setUserProperty(key, value);
  }

  async setUserId(id: string): Promise<void> {
    if (id && !this.isRefused) await this.plugin.setUserId(id);
  }

  /** Each event leaves when the one before it has settled, well or badly. */
  async log(reports: Reports, now: AnalyticsSnapshot): Promise<void> {
    const events = reports.map(({ event, params, dataLayer }) => ({
      event,
      params: { ...params, ...this.helperDataLayer.createBundle(dataLayer, now) },
    }));
    for (const { event, params } of events) await this.logEvent(event, params);
  }

  /** A logout takes nothing back: the traveller stays known to analytics. */
  async trackAuthUser({ auth: { Agent }, settings }: AnalyticsSnapshot, advertisingId: string): Promise<void> {
    const flags = settings?.push_flags;
    await Promise.all([
      this.setUserProperty(AnalyticsUserProperty.USER_REGISTER, yesOrNo(!!Agent)),
      Agent && this.setUserProperty(AnalyticsUserProperty.USER_TIRVOSTAR_CODE_BIS, Agent.CustomerId),
      this.setUserProperty(AnalyticsUserProperty.ADVERTISING_ID, advertisingId),
      this.trackNotificationToggle(PushFlag.Commerciali, !!flags?.commercial),
      this.trackNotificationToggle(PushFlag.Operative, !!flags?.operative),
      Agent && this.setUserId(Agent.CustomerId),
    ]);
  }

  trackNotificationToggle(flag: PushFlag, enabled: boolean): Promise<boolean> {
    const { NOTIFICHE_PROMO, NOTIFICHE_VIAGGIO } = AnalyticsUserProperty;
    return this.setUserProperty(flag === PushFlag.Commerciali ? NOTIFICHE_PROMO : NOTIFICHE_VIAGGIO, yesOrNo(enabled));
  }
}
