import { inject, Injectable } from '@angular/core';
import { PlatformInfo } from './platform-info';

type Plugin = Record<string, (...args: unknown[]) => unknown>;

/** The one way to the phone's native plugins. Only the wrappers of single facilities use it. */
@Injectable({ providedIn: 'root' })
export class NativePlugins {
  private readonly platformInfo = inject(PlatformInfo);
  private readonly registered: Record<string, Plugin | undefined> = {};

  /** Fails as the plugin does, and in a browser, which has no plugins. */
  async call<T = void>(pluginName: string, method: string, ...args: unknown[]): Promise<T> {
    if (ngDevMode && this.platformInfo.pretended) {
      const { answerCall } = await import('./pretended-device');
      return answerCall(`${pluginName}.${method}`, args) as T;
    }
    if (!this.platformInfo.isDevice) throw new Error(`A browser has no plugin "${pluginName}"`);

    const { registerPlugin } = await import('@capacitor/core');
    const plugin = (this.registered[pluginName] ??= registerPlugin<Plugin>(pluginName));
    return plugin[method](...args) as Promise<T>;
  }

  /** For what a plugin tells again and again. Nothing ends it, so ask once in the life of the app. */
  async listen<T>(pluginName: string, method: string, listener: (data: T) => void): Promise<void> {
    if (ngDevMode && this.platformInfo.pretended) {
      const { keepListener } = await import('./pretended-device');
      keepListener(`${pluginName}.${method}`, listener as (data: unknown) => void);
      return;
    }
    await this.call(pluginName, method, {}, listener);
  }

  /** Whether this phone's build has the plugin. */
  async has(pluginName: string): Promise<boolean> {
    if (ngDevMode && this.platformInfo.pretended) return true;
    if (!this.platformInfo.isDevice) return false;
    const { Capacitor } = await import('@capacitor/core');
    return Capacitor.isPluginAvailable(pluginName);
  }

  /** For what the app can do without: never fails, and tells whether the phone has done it. */
  async attempt(pluginName: string, method: string, ...args: unknown[]): Promise<boolean> {
    try {
      await this.call(pluginName, method, ...args);
      return true;
    } catch {
      return false;
    }
  }
}
