import { inject, Injectable } from '@angular/core';
import { PlatformInfo } from './platform-info';

type Plugin = Record<string, (options?: object) => unknown> & {
  addListener(event: string, listener: (data: never) => void): Promise<unknown>;
};

/**
 * The one way to the phone's native plugins. Only the wrappers of single facilities use it. A plugin gets one record and
 * gives one record; whatever else is sent arrives as an empty one.
 */
@Injectable({ providedIn: 'root' })
export class NativePlugins {
  private readonly platformInfo = inject(PlatformInfo);
  private readonly registered: Record<string, Plugin | undefined> = {};

  /** Fails as the plugin does, and in a browser, which has no plugins. */
  async call<T = void>(pluginName: string, method: string, options?: object): Promise<T> {
    if (ngDevMode && this.platformInfo.pretended) {
      const { answerCall } = await import('./pretended-device');
      return answerCall(`${pluginName}.${method}`, options) as T;
    }
    return (await this.find(pluginName)).plugin[method](options) as Promise<T>;
  }

  /** For what a plugin tells by itself, again and again. Nothing ends it, so ask once in the life of the app. */
  async listen<T extends object>(pluginName: string, event: string, listener: (data: T) => void): Promise<void> {
    if (ngDevMode && this.platformInfo.pretended) {
      const { keepListener } = await import('./pretended-device');
      keepListener(`${pluginName}.${event}`, listener as (data: object) => void);
      return;
    }
    await (await this.find(pluginName)).plugin.addListener(event, listener);
  }

  /** Whether this phone's build has the plugin. */
  async has(pluginName: string): Promise<boolean> {
    if (ngDevMode && this.platformInfo.pretended) return true;
    if (!this.platformInfo.isDevice) return false;
    const { Capacitor } = await import('@capacitor/core');
    return Capacitor.isPluginAvailable(pluginName);
  }

  /** For what the app can do without: never fails, and tells whether the phone has done it. */
  async attempt(pluginName: string, method: string, options?: object): Promise<boolean> {
    try {
      await this.call(pluginName, method, options);
      return true;
    } catch {
      return false;
    }
  }

  /** In a record of its own: what a promise gives is asked for a `then`, which every plugin claims to have. */
  private async find(pluginName: string): Promise<{ plugin: Plugin }> {
    if (!this.platformInfo.isDevice) throw new Error(`A browser has no plugin "${pluginName}"`);
    const { registerPlugin } = await import('@capacitor/core');
    return { plugin: (this.registered[pluginName] ??= registerPlugin<Plugin>(pluginName)) };
  }
}
