import { AppGlobals } from '~/config/app-globals';
import { DataHelper } from '~/models/common/data-helper';
import type { CustomerFormValues } from '~/models/customer/customer-upsert-request';
import { PushFlag } from '~/models/device/device-settings';
import { AnalyticsCampaignParam, AnalyticsEvent, AnalyticsEventParam } from './analytics-event';
import { DataLayer } from './analytics-report';
import type { AnalyticsReport, ReportBundle, Reports } from './analytics-report';
import type { AnalyticsSnapshot } from './analytics-snapshot';
import { AnalyticsUserProperty } from './analytics-user-property';
import { AnalyticsValue } from './analytics-value';
import type { AnalyticsHomeAction, AnalyticsLanguage } from './analytics-value';
import { requestRouteText } from './route-text';
import type { ScreenData } from './screen-data';
import { screenNameText } from './screen-name-text';
import { yesOrNo } from './yes-or-no';

/** What a registration or profile form tells about consents. */
export type ConsentForm = Pick<
  CustomerFormValues,
  'email' | 'consensus_kdr' | 'consensus_profiling' | 'consensus_partner'
>;

const withRoute = (event: AnalyticsReport['event'], params: ReportBundle = {}): Reports => [
  { event, params, dataLayer: DataLayer.UserAndRoute },
];

export function setCurrentScreen({ currentIdentity }: AnalyticsSnapshot, screen: ScreenData): Reports {
  const name = screenNameText(screen, currentIdentity);
  const params = { [AnalyticsCampaignParam.SCREEN_NAME]: name, [AnalyticsCampaignParam.SCREEN_CLASS]: name };
  return [{ event: AnalyticsEvent.SCREEN_VIEW, params }];
}

// The traveller

export function trackEventLogin({ auth: { Agent } }: AnalyticsSnapshot, justRegistered: boolean): Reports {
  const params = {
    [AnalyticsEventParam.METHOD]: justRegistered ? 'App:Mail:Dopo la registrazione' : 'App:Mail',
    [AnalyticsUserProperty.SESSION_LOGIN]: yesOrNo(!!Agent),
    [AnalyticsUserProperty.USER_TIRVOSTAR_CODE]: Agent?.CustomerId ?? '',
    [AnalyticsUserProperty.USER_TIRVOSTAR_CODE_BIS]: Agent?.CustomerId ?? '',
    [AnalyticsUserProperty.USER_REGISTER]: yesOrNo(!!Agent),
    [AnalyticsUserProperty.USER_EMAIL]: Agent ? DataHelper.Md5HashStr(Agent.Email) : '',
  };
  return [{ event: AnalyticsEvent.USER_LOGIN, params, dataLayer: DataLayer.Login }];
}

export const trackEventLogout = (_: AnalyticsSnapshot, wasCustomerLogged: boolean): Reports =>
  withRoute(AnalyticsEvent.USER_LOGOUT, { [AnalyticsUserProperty.SESSION_LOGIN]: yesOrNo(wasCustomerLogged) });

export const trackEventSignUp = (_: AnalyticsSnapshot, form: ConsentForm): Reports =>
  withRoute(AnalyticsEvent.USER_SIGNUUP, {
    [AnalyticsEventParam.METHOD]: 'App:Mail',
    [AnalyticsUserProperty.USER_REGISTER]: AnalyticsValue.Yes,
    [AnalyticsUserProperty.USER_EMAIL]: DataHelper.Md5HashStr(form.email),
    ...consents(form),
  });

export const trackEventConsentChanges = (_: AnalyticsSnapshot, form: ConsentForm): Reports =>
  withRoute(AnalyticsEvent.USER_CONSENTS_CHANGED, consents(form));

const consents = (form: ConsentForm): ReportBundle => ({
  [AnalyticsUserProperty.CONSENSO_PRIVACY_COMUNICAZIONI]: yesOrNo(form.consensus_kdr),
  [AnalyticsUserProperty.CONSENSO_PRIVACY_PROFILAZIONE]: yesOrNo(form.consensus_profiling),
  [AnalyticsUserProperty.CONSENSO_PRIVACY_TRASFERIMENTO]: yesOrNo(form.consensus_partner),
});

// Settings

export function trackEventNotification(_: AnalyticsSnapshot, flag: PushFlag, enabled: boolean): Reports {
  const [event, param] =
    flag === PushFlag.Commerciali
      ? [AnalyticsEvent.NOTIFICHE_PROMO, AnalyticsEventParam.NOTIFY_PROMO]
      : [AnalyticsEvent.NOTIFICHE_VIAGGIO, AnalyticsEventParam.NOTIFY_TRAVEL];
  const params = { [AnalyticsEventParam.EVENT_DETAIL]: enabled ? 'da no a si' : 'da si a no', [param]: param };
  return [{ event, params, dataLayer: DataLayer.All }];
}

export const trackEventChangeLanguage = (_: AnalyticsSnapshot, language: AnalyticsLanguage): Reports =>
  withRoute(AnalyticsEvent.LANGUAGE_CHANGE, { [AnalyticsEventParam.USER_LANGUAGE]: language });

// Home, header and content

export const trackEventHomeClick = (_: AnalyticsSnapshot, action: AnalyticsHomeAction): Reports =>
  withRoute(AnalyticsEvent.HOME_CLICK, { [AnalyticsEventParam.EVENT_DETAIL]: action });

export function trackHistorySearchByPosition(_: AnalyticsSnapshot, position: number): Reports {
  const params = { [AnalyticsEventParam.EVENT_DETAIL]: `Posizione::${position}` };
  return [{ event: AnalyticsEvent.HISTORY_SEARCH, params, dataLayer: DataLayer.All }];
}

export const trackHeaderMenuInteraction = (_: AnalyticsSnapshot, value: AnalyticsValue): Reports =>
  withRoute(AnalyticsEvent.MENU_INTERACTION, { [AnalyticsEventParam.EVENT_DETAIL]: `Header::${value}` });

/** The text is a key, "=" and the event's name, such as "click=TIRVO_LIVE_cinema". */
export function trackEventTirvoLiveClick(_: AnalyticsSnapshot, analytics: string): Reports {
  const name = analytics.split('=').at(1)?.toLowerCase();
  if (!name) return [];
  const words = name.replace('tirvo_live_', '').replace('_', ' ');
  return withRoute(name, { [AnalyticsEventParam.EVENT_DETAIL]: words.charAt(0).toUpperCase() + words.slice(1) });
}

export function trackEventRouteSearch({ booking: { searchReq } }: AnalyticsSnapshot): Reports {
  const params = { [AnalyticsEventParam.ROUTE]: searchReq ? requestRouteText(searchReq) : '' };
  return [{ event: AnalyticsEvent.ROUTE_SEARCH, params, dataLayer: DataLayer.UserAndDates }];
}

export const trackEventLeaveNowClick = (): Reports => withRoute(AnalyticsEvent.LEAVE_NOW_CLICK);

export const trackEventReleaseObsoleteClick = (): Reports => withRoute(AnalyticsEvent.RELEASE_OBSOLETE_CLICK);

// The start of the app

export const trackEventBootFailedBannedIP = (): Reports => [
  { event: AnalyticsEvent.BOOT_FAILED_BANNED_IP, params: release() },
];

export const trackEventAppRebootClick = (): Reports => [{ event: AnalyticsEvent.APP_REBOOT_CLICK, params: release() }];

const release = (): ReportBundle => ({
  [AnalyticsEventParam.APP_RELEASE]: AppGlobals.APP_VERSION,
  [AnalyticsEventParam.DEVICE_PLATFORM]: AppGlobals.platform.isIos ? 'ios' : 'android',
});
