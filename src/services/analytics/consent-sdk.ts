import { inject, Injectable } from '@angular/core';
import type { Language } from '~/config/language';
import { NativePlugins } from '~/services/device/native-plugins';
import { nativeRunnable } from '~/services/device/native-runnable';

const PLUGIN = 'didomi';

/** The phone's consent SDK, which has screens of its own. Statuses come as records or as JSON. */
@Injectable({ providedIn: 'root' })
export class ConsentSdk {
  private readonly native = inject(NativePlugins);

  readonly onSDKReady = nativeRunnable(() => this.native.call(PLUGIN, 'onSDKReady'));
  readonly getConsentsEnabled = nativeRunnable(() => this.native.call<unknown>(PLUGIN, 'getConsentsEnabled'));
  readonly onConsentChanged = nativeRunnable((handler: (status: object) => void) =>
    this.native.listen(PLUGIN, 'consentChanged', handler),
  );
  readonly showPreferences = nativeRunnable(() => this.native.call<unknown>(PLUGIN, 'showPreferences'));
  readonly updateSelectedLanguage = nativeRunnable((language: Language) =>
    this.native.call(PLUGIN, 'updateSelectedLanguage', { language }),
  );

  isAvailable(): Promise<boolean> {
    return this.native.has(PLUGIN);
  }
}
