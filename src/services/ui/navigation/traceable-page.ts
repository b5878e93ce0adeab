import { ScreenName } from '~/models/analytics/screen-name';
import type { ScreenData } from '~/models/analytics/screen-data';

export interface ScreenTracking {
  /** For pages that report their screens themselves, at a time of their own choice. */
  readonly disableScreenAutoTracking?: boolean;
}

/**
 * The base of the pages: analytics reports the screen each time the page comes into view.
 *
 *     export class HomePage extends TraceablePage {
 *       override readonly screenName = ScreenName.Home;
 */
export abstract class TraceablePage {
  readonly analyticsCfg: ScreenTracking = {};
  screenName: ScreenName | null = null;

  getTraceableData(): ScreenData {
    return { screenName: this.screenName ?? ScreenName.Undefined };
  }
}
