import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { AppGlobals } from '~/config/app-globals';
import { AnalyticsEvent } from '~/models/analytics/analytics-event';
import type { AnalyticsSnapshot } from '~/models/analytics/analytics-snapshot';
import { AnalyticsHomeAction, AnalyticsLanguage, AnalyticsValue } from '~/models/analytics/analytics-value';
import { CmpVendor } from '~/models/analytics/consent-status';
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
import { provideTranslations } from '~/services/ui/translations';
import { AdvertiserSvc } from './advertiser-svc';
import { AnalyticsPlugin } from './analytics-plugin';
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

/** What reaches the analytics plugin, and what the app knows meanwhile. Without choices, the phone has no consent SDK. */
function startPhone(session: BookingState | null = createBookingState(), choices?: object) {
  const calls: [method: string, options: unknown][] = [];
  let choose = (_choices: object): void => undefined;
  const known = { booking: session, auth: { Agent: null, Credentials: { username: '' } } as AuthInfo };
  const native = {
    has: () => Promise.resolve(!!choices),
    call: (_plugin: string, method: string) => Promise.resolve(method === 'getConsentsEnabled' ? choices : undefined),
    attempt: (_plugin: string, ...call: [string, unknown]) => Promise.resolve(calls.push(call) > 0),
    listen: (_plugin: string, _event: string, listener: typeof choose) => Promise.resolve((choose = listener)),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslations(),
      { provide: NativePlugins, useValue: native },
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
  return {
    calls,
    known,
    analyticsSvc: TestBed.inject(AnalyticsSvc),
    choose: (chosen: object) => choose(chosen),
    /** What has arrived since the last time, but for the switch. */
    hear: () => calls.splice(0).filter(([method]) => method !== 'setEnabled'),
  };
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
  expect(calls).toEqual([
    ['setEnabled', { enabled: true }],
    ['logEvent', { name: event, params }],
  ]);
});

it('names a screen after the session as it is now, though the store may still tell of another', async () => {
  const { hear, analyticsSvc } = startPhone();
  const { EditJourney: intent } = SessionIntent;
  setCurrentBookingIdentity(new BookingIdentity({ intent, currency: Currency.Euro }));
  await analyticsSvc.setCurrentScreen({ screenName: ScreenName.BookingFilter });
  setCurrentBookingIdentity(new BookingIdentity());
  expect(hear()[0][1]).toMatchObject({ params: { screen_name: 'Modifica Booking EUR - Filtri' } });
});

it('tells nothing of content without a name of its event, nor of a customer without a number', async () => {
  const { hear, analyticsSvc } = startPhone();
  await TestBed.inject(AnalyticsReporter).setUserId('');
  for (const text of ['cinema', 'x=']) await analyticsSvc.trackEventTirvoLiveClick(text);
  expect(hear()).toEqual([]);
});

it('knows who has logged in, and the last route searched until then', async () => {
  const { hear, known, analyticsSvc } = startPhone(searchedSession());
  const tell = async () => {
    await analyticsSvc.trackHistorySearchByPosition(1);
    return (hear()[0][1] as { params: object }).params;
  };
  await tell();
  known.booking = createBookingState();
  expect(await tell()).toEqual({ event_detail: 'Posizione::1', ...route, ...dates, ...GUEST_TOLD });

  known.auth = { ...known.auth, Agent: CUSTOMER };
  await analyticsSvc.trackEventLogin(true);
  const params = {
    method: 'App:Mail:Dopo la registrazione',
    sessione_login: 'si',
    codice_tirvostar: '4711',
    codice_tirvostar_user: '4711',
    utente_registrato_user: 'si',
    emailmd5_user: EMAIL_DIGEST,
    tratta: '',
    loggato: 'Si',
  };
  expect(hear()).toEqual([['logEvent', { name: 'login', params }]]);
  expect(await tell()).toEqual({
    event_detail: 'Posizione::1',
    tratta: '',
    data_partenza_andata: '',
    data_partenza_ritorno: '',
    loggato: 'Si',
    codice_tirvostar: '4711',
  });
});

const property = (key: string, value: string) => ['setUserProperty', { key, value }];
const CUSTOMER_TOLD = [
  property('utente_registrato_user', 'si'),
  property('codice_tirvostar_user', '4711'),
  property('advertising_id', 'ad-1'),
  property('notifiche_promo', 'si'),
  property('notifiche_viaggio', 'no'),
  ['setUserId', { userId: '4711' }],
];

it('keeps a customer known after the logout', async () => {
  const { hear, known, analyticsSvc } = startPhone();
  known.auth = { ...known.auth, Agent: CUSTOMER };
  analyticsSvc.trackAuthUser();
  known.auth = { ...known.auth, Agent: null };
  analyticsSvc.trackAuthUser();
  await analyticsSvc.trackNotificationToggle(PushFlag.Operative, true);
  expect(hear()).toEqual([
    ...CUSTOMER_TOLD,
    property('utente_registrato_user', 'no'),
    ...CUSTOMER_TOLD.slice(2, -1),
    property('notifiche_viaggio', 'si'),
  ]);
});

it('tells nothing of whoever refuses it, and who it is once that is taken back', async () => {
  const vendorsEnabled = `appsflyer-YrPdGF63,${CmpVendor.GoogleAnalytics}`;
  const refused = { purposeEnabled: '', vendorsEnabled: 'appsflyer-YrPdGF63,googleana-EKG8dHUY' };
  const { calls, known, analyticsSvc, choose } = startPhone(createBookingState(), refused);
  const act = async () => {
    analyticsSvc.trackAuthUser();
    await analyticsSvc.trackEventLeaveNowClick();
    return calls.splice(0);
  };
  known.auth = { ...known.auth, Agent: CUSTOMER };
  analyticsSvc.initOnPlatformReady();
  expect(await act()).toEqual([['setEnabled', { enabled: false }]]);

  choose({ ...refused, vendorsEnabled });
  await vi.waitFor(() => expect(calls).toEqual([['setEnabled', { enabled: true }], ...CUSTOMER_TOLD]));
  calls.length = 0;
  expect(await act()).toHaveLength(CUSTOMER_TOLD.length + 1);

  choose(refused);
  expect(await act()).toEqual([['setEnabled', { enabled: false }]]);
});

it('leaves analytics as the last choice has left it, while the consent SDK keeps silent', async () => {
  vi.useFakeTimers();
  const { calls, known, analyticsSvc, choose } = startPhone(createBookingState(), new Promise(() => undefined));
  known.auth = { ...known.auth, Agent: CUSTOMER };
  void analyticsSvc.trackEventLeaveNowClick();
  await import('./analytics-reporter');
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(calls.splice(0).map(([method]) => method)).toEqual(['logEvent']);

  choose({ purposeEnabled: '', vendorsEnabled: CmpVendor.GoogleAnalytics });
  await vi.waitFor(() => expect(calls).toEqual([['setEnabled', { enabled: true }], ...CUSTOMER_TOLD]));
});

it('tells each event as things stood when it was reported, in the order of the calls', async () => {
  const { hear, known, analyticsSvc } = startPhone(searchedSession());
  const first = analyticsSvc.trackEventLeaveNowClick();
  known.auth = { ...known.auth, Agent: CUSTOMER };
  await Promise.all([first, analyticsSvc.trackEventReleaseObsoleteClick()]);
  const events = hear().map(([, event]) => event as { name: string; params: { loggato: string } });
  expect(events.map(({ name, params }) => [name, params.loggato])).toEqual([
    ['parti_ora_click', 'No'],
    ['release_obsoleta_click', 'Si'],
  ]);
});

it('tells what was spent once the purchase is told, whether or not that has worked', async () => {
  const told: string[] = [];
  let settle = (_isTold: boolean): void => undefined;
  const logEvent = (event: string) => {
    told.push(event);
    return new Promise<boolean>((resolve) => (settle = resolve));
  };
  TestBed.configureTestingModule({
    providers: [provideTranslations(), { provide: AnalyticsPlugin, useValue: { logEvent } }],
  });
  const reporter = TestBed.inject(AnalyticsReporter);
  const reports = [AnalyticsEvent.PURCHASE, AnalyticsEvent.UTILIZZO_COUPON].map((event) => ({ event, params: {} }));
  void reporter.log(reports, {} as AnalyticsSnapshot);
  expect(told).toEqual(['purchase']);
  settle(false);
  await vi.waitFor(() => expect(told).toHaveLength(2));
});

it('lets no failure out, and does nothing at all in a browser', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const { hear, analyticsSvc } = startPhone(null);
  await expect(analyticsSvc.trackEventLeaveNowClick()).resolves.toBeUndefined();
  expect(warn).toHaveBeenCalledOnce();

  AppGlobals.platform.isDevice = false;
  await analyticsSvc.trackEventLeaveNowClick();
  expect(warn).toHaveBeenCalledOnce();
  expect(hear()).toEqual([]);
  warn.mockRestore();
});
