import { inject, Injectable } from '@angular/core';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'AppRating';

export interface RatingPromptOptions {
  readonly language: string;
  readonly simpleMode: boolean;
  /** A question of the plugin's own before the store's. */
  readonly promptBeforeReview: boolean;
  readonly storeAddress: Readonly<Record<'ios' | 'android', string>>;
  readonly reviewType: Readonly<Record<'ios' | 'android', 'InAppReview' | 'InBrowser'>>;
}

/** The phone's plugin that asks for a rating in the store, in dialogs of its own. */
@Injectable({ providedIn: 'root' })
export class RatingPrompt {
  private readonly native = inject(NativePlugins);

  isAvailable(): Promise<boolean> {
    return this.native.has(PLUGIN);
  }

  onButtonPressed(listener: (buttonIndex: number) => void): Promise<void> {
    return this.native.listen<{ buttonIndex: number }>(PLUGIN, 'onButtonPressed', (press) =>
      listener(press.buttonIndex),
    );
  }

  onOpenAddress(listener: (url: string) => void): Promise<void> {
    return this.native.listen<{ url: string }>(PLUGIN, 'onOpenAddress', (page) => listener(page.url));
  }

  configure(options: RatingPromptOptions): Promise<void> {
    return this.native.call(PLUGIN, 'configure', options);
  }

  /** Whatever the plugin's own counters say. */
  showNow(): Promise<boolean> {
    return this.native.attempt(PLUGIN, 'show', { immediately: true });
  }
}
