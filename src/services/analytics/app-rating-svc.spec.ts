import { TestBed } from '@angular/core/testing';
import { AppGlobals } from '~/config/app-globals';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { setCurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { Currency } from '~/models/common/currency';
import { DeviceInfo } from '~/services/device/device-info';
import { NativePlugins } from '~/services/device/native-plugins';
import { DEFAULT_SETTINGS, SettingsSvc } from '~/services/device/storage/settings-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { provideTranslations } from '~/services/ui/translations';
import { AppRatingSvc } from './app-rating-svc';

const DAY = 86_400_000;
const [NO_THANKS, ASK_LATER, RATE_NOW] = [1, 2, 3];

describe('AppRatingSvc', () => {
  const { platform } = AppGlobals;
  const show = vi.fn(() => Promise.resolve(true));
  const deviceInfo = { isHuawei: false };
  let press: (buttonIndex: number) => void;
  let heard: string[];
  let settings: { currentData: typeof DEFAULT_SETTINGS; updateLastRatingAttemptTS: () => Promise<void> };
  let appRatingSvc: AppRatingSvc;

  const isAsked = async (): Promise<boolean> => {
    show.mockClear();
    appRatingSvc.promptForRatingRequest();
    await vi.advanceTimersByTimeAsync(10);
    return show.mock.calls.length === 1;
  };
  const buy = (intent = SessionIntent.BuyTicket, currency = Currency.Euro) =>
    setCurrentBookingIdentity(new BookingIdentity({ intent, currency }));

  beforeEach(() => {
    vi.useFakeTimers();
    deviceInfo.isHuawei = false;
    AppGlobals.platform = { ...platform, isAndroid: true, isIos: false };
    settings = {
      currentData: DEFAULT_SETTINGS,
      updateLastRatingAttemptTS: () => {
        settings.currentData = { ...DEFAULT_SETTINGS, lastRatingTS: Date.now() };
        return Promise.resolve();
      },
    };
    heard = [];
    const listen = (_plugin: string, method: string, listener: (data: object) => void) => {
      heard.push(method);
      if (method === 'onButtonPressed') press = (buttonIndex) => listener({ buttonIndex });
      return Promise.resolve();
    };
    const native = { has: () => Promise.resolve(true), call: () => Promise.resolve(), attempt: show, listen };
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        { provide: NativePlugins, useValue: native },
        { provide: DeviceInfo, useValue: deviceInfo },
        { provide: SettingsSvc, useValue: settings },
        { provide: IabSvc, useValue: {} },
      ],
    });
    appRatingSvc = TestBed.inject(AppRatingSvc);
    buy();
  });
  afterEach(() => {
    vi.useRealTimers();
    AppGlobals.platform = platform;
    buy();
  });

  it('asks after a purchase that went well, however it was paid', async () => {
    expect(await isAsked()).toBe(true);
    buy(SessionIntent.BuyTicket, Currency.Carnet);
    expect(await isAsked()).toBe(true);
    expect(heard).toEqual(['onButtonPressed', 'onOpenAddress']);

    appRatingSvc.bookingAnomaliesInProcess = true;
    expect(await isAsked()).toBe(false);
    appRatingSvc.bookingAnomaliesInProcess = false;
    buy(SessionIntent.EditJourney);
    expect(await isAsked()).toBe(false);
    buy();
    deviceInfo.isHuawei = true;
    expect(await isAsked()).toBe(false);
  });

  it.each([
    ['android', NO_THANKS, 30],
    ['ios', RATE_NOW, 120],
  ])('leaves the traveller in peace on %s for a while after an answer', async (system, button, days) => {
    AppGlobals.platform = { ...platform, isAndroid: system === 'android', isIos: system === 'ios' };
    expect(await isAsked()).toBe(true);
    press(ASK_LATER);
    expect(await isAsked()).toBe(true);
    press(button);
    vi.advanceTimersByTime(days * DAY - 1_000);
    expect(await isAsked()).toBe(false);
    vi.advanceTimersByTime(1_000);
    expect(await isAsked()).toBe(true);
  });
});
