import { inject, Injectable } from '@angular/core';
import { NativePlugins } from '~/services/device/native-plugins';

const PLUGIN = 'InAppReview';

/** The store's own question for a rating, over the app. */
@Injectable({ providedIn: 'root' })
export class RatingPrompt {
  private readonly native = inject(NativePlugins);

  isAvailable(): Promise<boolean> {
    return this.native.has(PLUGIN);
  }

  /** Ends once the store was asked. It decides whether to show the question, and keeps the answer to itself. */
  showNow(): Promise<boolean> {
    return this.native.attempt(PLUGIN, 'requestReview');
  }
}
