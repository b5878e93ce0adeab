import { inject, Injectable } from '@angular/core';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'AppsFlyer';

export interface AttributionOptions {
  readonly devKey: string;
  readonly isDebug: boolean;
  readonly onInstallConversionDataListener: boolean;
  readonly appId?: string;
  /** Seconds for the traveller's answer to the system's own question. */
  readonly waitForATTUserAuthorization?: number;
}

/** The phone's attribution SDK. What it does not do is ignored, but for its start. */
@Injectable({ providedIn: 'root' })
export class AttributionSdk {
  private readonly native = inject(NativePlugins);

  isAvailable(): Promise<boolean> {
    return this.native.has(PLUGIN);
  }

  start(options: AttributionOptions): Promise<void> {
    return this.native.call(PLUGIN, 'start', options);
  }

  /** The answers are JSON. */
  onAppOpenAttribution(listener: (answer: string) => void): void {
    this.native.listen(PLUGIN, 'onAppOpenAttribution', listener).catch(() => undefined);
  }

  /** Both at once: an answer that is late, or never comes, must not keep the SDK running against the traveller's will. */
  async setConsent(isGiven: boolean): Promise<void> {
    const consent = {
      isSubjectToGDPR: true,
      hasConsentForDataUsage: isGiven,
      hasConsentForAdsPersonalization: isGiven,
    };
    await Promise.all([
      this.native.attempt(PLUGIN, 'setConsentData', consent),
      this.native.attempt(PLUGIN, isGiven ? 'resume' : 'stop'),
    ]);
  }

  logEvent(name: string, values: Readonly<Record<string, string>>): Promise<boolean> {
    return this.native.attempt(PLUGIN, 'logEvent', { name, values });
  }
}
