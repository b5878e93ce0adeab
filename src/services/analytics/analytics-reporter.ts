import { AnalyticsDataLayerHelper } from '~/models/analytics/analytics-data-layer-helper';
import type { ReportBundle, Reports } from '~/models/analytics/analytics-report';
import type { AnalyticsSnapshot } from '~/models/analytics/analytics-snapshot';
import { AnalyticsUserProperty } from '~/models/analytics/analytics-user-property';
import * as bookingReports from '~/models/analytics/booking-reports';
import * as userReports from '~/models/analytics/user-reports';
import { yesOrNo } from '~/models/analytics/yes-or-no';
import { PushFlag } from '~/models/device/device-settings';
import type { NativePlugins } from '~/services/device/native-plugins';

/** Composes reports and hands them to the phone's analytics plugin. Only a phone loads this file. */
export class AnalyticsReporter {
  readonly reports = { ...userReports, ...bookingReports };

  private readonly helperDataLayer = new AnalyticsDataLayerHelper();

  constructor(private readonly plugins: NativePlugins) {}

  setTrackingEnabled(enabled: boolean): Promise<boolean> {
    return this.ask('setEnabled', enabled);
  }

  logEvent(name: string, params: ReportBundle): Promise<boolean> {
    return this.ask('logEvent', name, params);
  }

  setUserProperty(key: AnalyticsUserProperty, value: string): Promise<boolean> {
    return this.ask('setUserProperty', key, value);
  }

  async setUserId(id: string): Promise<void> {
    if (id) await this.ask('setUserId', id);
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

  private ask(method: string, ...args: unknown[]): Promise<boolean> {
    return this.plugins.attempt('firebase_ga4_gtm', method, ...args);
  }
}
