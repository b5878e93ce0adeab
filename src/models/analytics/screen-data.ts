import type { ScreenName } from './screen-name';

export interface ScreenData {
  screenName: ScreenName;
  /** Fills the name's "{{CONTENT}}". */
  contentName?: string;
}
