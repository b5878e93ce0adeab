import type { Language } from '~/config/language';

export enum AppTheme {
  Light = 'light',
  Dark = 'dark',
}

/** The kinds of push message that a traveller switches on and off. */
export enum PushFlag {
  Operative = 'operative',
  Commerciali = 'commercial',
}

export interface PushFlagChange {
  key: PushFlag;
  val: boolean;
}

export interface AppRelease {
  version: string;
  build: string;
}

/** What the app remembers about this device, whoever is logged in. */
export interface DeviceSettings {
  theme: AppTheme;
  language: Language;
  /** Empty until the first boot has written it. */
  os: '' | 'ios' | 'android';
  /** The release that last ran on this device. */
  release: AppRelease;
  push_flags: Record<PushFlag, boolean>;
  /** When the traveller was last asked to rate the app, in ms since the epoch; 0 for never. */
  lastRatingTS: number;
}
