import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { AppGlobals } from '~/config/app-globals';
import { AnalyticsEvent } from '~/models/analytics/analytics-event';
import type { AnalyticsSnapshot } from '~/models/analytics/analytics-snapshot';
import { AnalyticsHomeAction, AnalyticsLanguage, AnalyticsValue } from '~/models/analytics/analytics-value';
import { ScreenName } from '~/models/analytics/screen-name';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import type { BookingState } from '~/models/booking/booking-state';
import { createBookingState } from '~/models/booking/booking-state';
import { setCurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { SearchRequest } from '~/models/booking/search/search-request';
import { Currency } from '~/models/common/currency';
import { Agent } from '~/models/customer/agent';
import type { AuthInfo } from '~/models/customer/auth-info';
import { PushFlag } from '~/models/device/device-settings';
import { AuthSvc } from '~/services/customer/auth-svc';
import { NativePlugins } from '~/services/device/native-plugins';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { AdvertiserSvc } from './advertiser-svc';
import { AnalyticsReporter } from './analytics-reporter';
import { AnalyticsSvc } from './analytics-svc';

const CUSTOMER = new Agent({ CustomerId: '4711', Email: 'anna@example.com' });
const EMAIL_DIGEST = '6b56db1f84a3997b902509d3fbf0a306';
const CONSENTS = { consensus_kdr: true, consensus_profiling: false, consensus_partner: true };
const CONSENTS_TOLD = {
  consenso_privacy_comunicazioni_user: 'si',
  consenso_privacy_profilazione_user: 'no',
  consenso_privacy_trasferimento_user: 'si',
};
const GUEST_TOLD = { loggato: 'No', codice_tirvostar: '' };

/** A round trip from Milan to Rome. */
function searchedSession(): BookingState {
  const searchReq = new SearchRequest({ DepartureStation: 'MI0', ArrivalStation: 'RM0' });
  const dates = { outbound: new Date(2026, 2, 31), inbound: new Date(2026, 3, 5) };
  searchReq.composeDates(dates.outbound, dates.inbound);
  return { ...createBookingState(), searchReq, dates };
}

/** What reaches the analytics plugin, and what the app knows meanwhile. */
function startPhone(session: BookingState | null = createBookingState()) {
  const calls: unknown[][] = [];
  const known = { booking: session, auth: { Agent: null, Credentials: { username: '' } } as AuthInfo };
  const attempt = (_plugin: string, ...call: unknown[]) => Promise.resolve(calls.push(call) > 0);
  TestBed.configureTestingModule({
    providers: [
      { provide: NativePlugins, useValue: { attempt } },
      { provide: Store, useValue: { selectSignal: () => () => known.booking } },
      {
        provide: AuthSvc,
        useValue: {
          get currentInfo() {
            return known.auth;
          },
          isCustomerLogged: () => !!known.auth.Agent,
        },
      },
      { provide: SettingsSvc, useValue: { currentData: { push_flags: { commercial: true, operative: false } } } },
      { provide: AdvertiserSvc, useValue: { IDFA: 'ad-1' } },
    ],
  });
  return { calls, known, analyticsSvc: TestBed.inject(AnalyticsSvc) };
}

beforeEach(() => void (AppGlobals.platform.isDevice = true));
afterEach(() => void (AppGlobals.platform.isDevice = false));

const route = { tratta: 'MI0 - RM0_AR_' };
const dates = { data_partenza_andata: 'mar-31-03-2026', data_partenza_ritorno: 'dom-05-04-2026' };

it.each<[run: (svc: AnalyticsSvc) => Promise<void>, event: string, params: object]>([
  [
    (svc) => svc.setCurrentScreen({ screenName: ScreenName.Home }),
    'screen_view',
    { screen_name: 'Home', screen_class: 'Home' },
  ],
  [(svc) => svc.trackEventLogout(true), 'logout', { sessione_login: 'si', ...route, ...GUEST_TOLD }],
  [
    (svc) => svc.trackEventSignUp({ email: CUSTOMER.Email, ...CONSENTS }),
    'sign_up',
    {
      method: 'App:Mail',
      utente_registrato_user: 'si',
      emailmd5_user: EMAIL_DIGEST,
      ...CONSENTS_TOLD,
      ...route,
      ...GUEST_TOLD,
    },
  ],
  [
    (svc) => svc.trackEventConsentChanges({ email: '', ...CONSENTS }),
    'cambio_dati_profilo',
    { ...CONSENTS_TOLD, ...route, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackEventNotification(PushFlag.Commerciali, true),
    'notifiche_promo',
    { event_detail: 'da no a si', notifiche_promo: 'notifiche_promo', ...route, ...dates, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackEventNotification(PushFlag.Operative, false),
    'notifiche_viaggio',
    { event_detail: 'da si a no', notifiche_viaggio: 'notifiche_viaggio', ...route, ...dates, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackEventChangeLanguage(AnalyticsLanguage.en),
    'cambio_lingua',
    { lingua: 'eng', ...route, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackEventHomeClick(AnalyticsHomeAction.HomeHero),
    'home_click',
    { event_detail: 'Hero', ...route, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackHistorySearchByPosition(2),
    'ricerche_recenti',
    { event_detail: 'Posizione::2', ...route, ...dates, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackHeaderMenuInteraction(AnalyticsValue.HeaderBack),
    'menu_interazione',
    { event_detail: 'Header::Indietro', ...route, ...GUEST_TOLD },
  ],
  [
    (svc) => svc.trackEventTirvoLiveClick('x=TIRVO_LIVE_cinema_of_today=1'),
    'tirvo_live_cinema_of_today',
    { event_detail: 'Cinema of_today', ...route, ...GUEST_TOLD },
  ],
  [(svc) => svc.trackEventRouteSearch(), 'ricerca_tratta', { ...route, ...dates, ...GUEST_TOLD }],
  [(svc) => svc.trackEventLeaveNowClick(), 'parti_ora_click', { ...route, ...GUEST_TOLD }],
  [(svc) => svc.trackEventReleaseObsoleteClick(), 'release_obsoleta_click', { ...route, ...GUEST_TOLD }],
  [
    (svc) => svc.trackEventBootFailedBannedIP(),
    'boot_failed_banned_ip',
    { app_release: '1.0.0', device_platform: 'ios' },
  ],
  [(svc) => svc.trackEventAppRebootClick(), 'app_reboot_click', { app_release: '1.0.0', device_platform: 'ios' }],
])('tells what travellers do: %s', async (run, event, params) => {
  const { calls, analyticsSvc } = startPhone(searchedSession());
  await run(analyticsSvc);
  expect(calls).toEqual([['logEvent', event, params]]);
});

it('names a screen after the session as it is now, though the store may still tell of another', async () => {
  const { calls, analyticsSvc } = startPhone();
  const { EditJourney: intent } = SessionIntent;
  setCurrentBookingIdentity(new BookingIdentity({ intent, currency: Currency.Euro }));
  await analyticsSvc.setCurrentScreen({ screenName: ScreenName.BookingFilter });
  setCurrentBookingIdentity(new BookingIdentity());
  expect(calls[0][2]).toMatchObject({ screen_name: 'Modifica Booking EUR - Filtri' });
});

it('tells nothing of content without a name of its event, nor of a customer without a number', async () => {
  const { calls, analyticsSvc } = startPhone();
  await new AnalyticsReporter(TestBed.inject(NativePlugins)).setUserId('');
  for (const text of ['cinema', 'x=']) await analyticsSvc.trackEventTirvoLiveClick(text);
  expect(calls).toEqual([]);
});

it('knows who has logged in, and the last route searched until then', async () => {
  const { calls, known, analyticsSvc } = startPhone(searchedSession());
  const tell = async () => {
    await analyticsSvc.trackHistorySearchByPosition(1);
    return calls.pop()?.[2];
  };
  await tell();
  known.booking = createBookingState();
  expect(await tell()).toEqual({ event_detail: 'Posizione::1', ...route, ...dates, ...GUEST_TOLD });

  known.auth = { ...known.auth, Agent: CUSTOMER };
  await analyticsSvc.trackEventLogin(true);
  expect(calls.pop()).toEqual([
    'logEvent',
    'login',
    {
      method: 'App:Mail:Dopo la registrazione',
      sessione_login: 'si',
      codice_tirvostar: '4711',
      codice_tirvostar_user: '4711',
      utente_registrato_user: 'si',
      emailmd5_user: EMAIL_DIGEST,
      tratta: '',
      loggato: 'Si',
    },
  ]);
  expect(await tell()).toEqual({
    event_detail: 'Posizione::1',
    tratta: '',
    data_partenza_andata: '',
    data_partenza_ritorno: '',
    loggato: 'Si',
    codice_tirvostar: '4711',
  });
});

it('keeps a customer known after the logout', async () => {
  const { calls, known, analyticsSvc } = startPhone();
  known.auth = { ...known.auth, Agent: CUSTOMER };
  analyticsSvc.trackAuthUser();
  known.auth = { ...known.auth, Agent: null };
  analyticsSvc.trackAuthUser();
  await analyticsSvc.trackNotificationToggle(PushFlag.Operative, true);
  const flags = [
    ['setUserProperty', 'advertising_id', 'ad-1'],
    ['setUserProperty', 'notifiche_promo', 'si'],
    ['setUserProperty', 'notifiche_viaggio', 'no'],
  ];
  expect(calls).toEqual([
    ['setUserProperty', 'utente_registrato_user', 'si'],
    ['setUserProperty', 'codice_tirvostar_user', '4711'],
    ...flags,
    ['setUserId', '4711'],
    ['setUserProperty', 'utente_registrato_user', 'no'],
    ...flags,
    ['setUserProperty', 'notifiche_viaggio', 'si'],
  ]);
});

it('tells each event as things stood when it was reported, in the order of the calls', async () => {
  const { calls, known, analyticsSvc } = startPhone(searchedSession());
  const first = analyticsSvc.trackEventLeaveNowClick();
  known.auth = { ...known.auth, Agent: CUSTOMER };
  await Promise.all([first, analyticsSvc.trackEventReleaseObsoleteClick()]);
  expect(calls.map(([, event, params]) => [event, (params as { loggato: string }).loggato])).toEqual([
    ['parti_ora_click', 'No'],
    ['release_obsoleta_click', 'Si'],
  ]);
});

it('tells what was spent once the purchase is told, whether or not that has worked', async () => {
  const told: string[] = [];
  let settle = (_isTold: boolean): void => undefined;
  const attempt = (_plugin: string, _method: string, event: string) => {
    told.push(event);
    return new Promise<boolean>((resolve) => (settle = resolve));
  };
  const reporter = new AnalyticsReporter({ attempt } as unknown as NativePlugins);
  const reports = [AnalyticsEvent.PURCHASE, AnalyticsEvent.UTILIZZO_COUPON].map((event) => ({ event, params: {} }));
  void reporter.log(reports, {} as AnalyticsSnapshot);
  expect(told).toEqual(['purchase']);
  settle(false);
  await vi.waitFor(() => expect(told).toHaveLength(2));
});

it('lets no failure out, and does nothing at all in a browser', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const { calls, analyticsSvc } = startPhone(null);
  await expect(analyticsSvc.trackEventLeaveNowClick()).resolves.toBeUndefined();
  expect(warn).toHaveBeenCalledOnce();

  AppGlobals.platform.isDevice = false;
  await analyticsSvc.trackEventLeaveNowClick();
  expect(warn).toHaveBeenCalledOnce();
  expect(calls).toEqual([]);
  warn.mockRestore();
});
