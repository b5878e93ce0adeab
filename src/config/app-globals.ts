import type { ByLanguage } from './language';
import { INSTALLATION } from './installation';

interface PlatformFlags {
  isAndroid: boolean;
  /** Everything that is not Android, browsers included. */
  isIos: boolean;
  isTablet: boolean;
  /** False in a browser: native plugins are used only on a device. */
  isDevice: boolean;
  platformVersion: { major: number; num: number };
  isPlatformInPause: boolean;
}

interface DebugSwitches {
  enabled: boolean;
  options: Record<string, boolean>;
}

const site = INSTALLATION.webSite;
const perLanguage = (path: string): ByLanguage => ({ it: `${site}it/${path}`, en: `${site}en/${path}` });

/**
 * Constants and run-time facts that plain functions, reducers and rules read without injection.
 * Only the boot and the pause and resume of the app write here; everybody else reads.
 */
export const AppGlobals = {
  platform: {
    isAndroid: false,
    isIos: true,
    isTablet: false,
    isDevice: false,
    platformVersion: { major: 0, num: 0 },
    isPlatformInPause: false,
  } as PlatformFlags,

  debug: { enabled: false, options: {} } as DebugSwitches,

  APP_VERSION: '1.0.0',
  APP_BUILD: '1',
  APP_IDFV: 'tirvorail-mobile',
  APP_STORE_ID_IOS: INSTALLATION.appStoreIds.apple,
  APP_STORE_PACKAGE_ANDROID: INSTALLATION.appId,
  APP_STORE_ID_HUAWEI: INSTALLATION.appStoreIds.huawei,
  /** "WWW" for travellers, "EXT" for the corporate edition. */
  DOMAIN: 'WWW',

  HTTP: {
    timeoutMSec: 45_000,
    IP_ADDRESS: { ip: '' },
    backgroundWarningMsec: 15 * 60 * 1000,
    /** Null means now: a fixed start-up time would keep finished journeys open in an app that lives for days. */
    lastResponseDateTime: null as Date | null,
  },

  TIMEZONE_IT: 'Europe/Rome',

  URL: {
    MOBILE_SITE: perLanguage('mobile'),
    MSITE_SEARCH_TICKET: perLanguage('mobile/my-ticket'),
    PRIVACY_POLICY: perLanguage('privacy'),
    TERMS_AND_CONDITION: perLanguage('transportation-conditions'),
    LEGAL_NOTES: perLanguage('legal-notes'),
    ACCESSIBILITY: perLanguage('accessibility'),
    PASSENGERS_PRIVACY_POLICY: perLanguage('passengers-privacy'),
    LOYALTY_PROGRAM: perLanguage('loyalty/programme'),
    LOYALTY_AWARDS: perLanguage('loyalty/awards'),
    LOYALTY_PRIVACY_POLICY: perLanguage('loyalty/privacy'),
    TIRVO_INFORMA: perLanguage('travel-information'),
    APP_STORE_URL: { ios: `${site}app/ios`, android: `${site}app/android` },
    PAYPAL_SUCCESS_URL: `${site}paypal/success`,
    PAYPAL_FAIL_URL: `${site}paypal/fail`,
  },

  booking: {
    gapForAfterMidnightNextDateMin: 1,
    /** Below zero: a late train is still travelling after its arrival time. */
    gapForClosedJourneyMin: -30,
    gapRoundTripScheduleMin: 15,
    paxRules: {
      tirvoMarket: { totalMax: 9, petMax: 1 },
      whiteLabel: { totalMax: 9 },
    },
  },

  TIRVO_STAR_MIN_AGE: 18,
  TIRVO_STAR_MAX_AGE: 110,
  PROMOCODE_RESERVED: [] as { code: string; domains: string[] }[],
  SEARCH_HISTORY_LIMIT: 10,
  push: { expiryDays: 30 },
  ui: { scrollSpeedMSec: 300 },
};
