import { inject, Injectable } from '@angular/core';
import type { ReportBundle } from '~/models/analytics/analytics-report';
import type { AnalyticsUserProperty } from '~/models/analytics/analytics-user-property';
import { NativePlugins } from '~/services/device/native-plugins';

/** The phone's analytics SDK. Each operation tells whether the phone has done it. */
@Injectable({ providedIn: 'root' })
export class AnalyticsPlugin {
  private readonly native = inject(NativePlugins);

  /** Switched off, the SDK collects nothing by itself either, also at the next launches. */
  setEnabled(enabled: boolean): Promise<boolean> {
    return this.ask('setEnabled', { enabled });
  }

  logEvent(name: string, params: ReportBundle): Promise<boolean> {
    return this.ask('logEvent', { name, params });
  }

  setUserId(userId: string): Promise<boolean> {
    return this.ask('setUserId', { userId });
  }

  setUserProperty(key: AnalyticsUserProperty, value: string): Promise<boolean> {
    return this.ask('setUserProperty', { key, value });
  }

  private ask(method: string, options: object): Promise<boolean> {
    return this.native.attempt('FirebaseAnalytics', method, options);
  }
}
