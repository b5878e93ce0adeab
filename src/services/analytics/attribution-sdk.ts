import { inject, Injectable } from '@angular/core';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'AppsFlyerPlugin';
const APP_OPENED = 'onAppOpenAttribution';

export interface AttributionOptions {
  readonly devKey: string;
  readonly isDebug: boolean;
  /** On an iPhone only. */
  readonly appId?: string;
  /** Seconds for the traveller's answer to the system's own question. */
  readonly waitForATTUserAuthorization?: number;
}

/** What the SDK tells by itself about links. */
interface AttributionAnswer {
  readonly callbackName: string;
  readonly data?: { readonly link?: string };
}

/** The phone's attribution SDK. What it does not do is ignored, but for its start. */
@Injectable({ providedIn: 'root' })
export class AttributionSdk {
  private readonly native = inject(NativePlugins);

  isAvailable(): Promise<boolean> {
    return this.native.has(PLUGIN);
  }

  async start({ appId, ...options }: AttributionOptions): Promise<void> {
    const listeners = { registerConversionListener: true, registerOnAppOpenAttribution: true };
    await this.native.call(PLUGIN, 'initSDK', { ...options, ...(appId && { appID: appId }), ...listeners });
  }

  /** Hears of the links that open the app. The SDK tells it only to who listens before its start. */
  onAppOpenAttribution(listener: (link: string | undefined) => void): void {
    this.native
      .listen<AttributionAnswer>(PLUGIN, 'oaoa_callback', ({ callbackName, data }) => {
        if (callbackName === APP_OPENED) listener(data?.link);
      })
      .catch(() => undefined);
  }

  /** Both at once: an answer that is late, or never comes, must not keep the SDK running against the traveller's will. */
  async setConsent(isGiven: boolean): Promise<void> {
    const data = {
      isUserSubjectToGDPR: true,
      hasConsentForDataUsage: isGiven,
      hasConsentForAdsPersonalization: isGiven,
    };
    await Promise.all([
      this.native.attempt(PLUGIN, 'setConsentData', { data }),
      this.native.attempt(PLUGIN, 'stop', { stop: !isGiven }),
    ]);
  }

  logEvent(eventName: string, eventValue: Readonly<Record<string, string>>): Promise<boolean> {
    return this.native.attempt(PLUGIN, 'logEvent', { eventName, eventValue });
  }
}
