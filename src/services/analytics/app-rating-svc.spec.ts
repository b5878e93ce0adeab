import { TestBed } from '@angular/core/testing';
import { AppGlobals } from '~/config/app-globals';
import { BookingIdentity, SessionIntent } from '~/models/booking/booking-identity';
import { setCurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { Currency } from '~/models/common/currency';
import { DeviceInfo } from '~/services/device/device-info';
import { NativePlugins } from '~/services/device/native-plugins';
import { DEFAULT_SETTINGS, SettingsSvc } from '~/services/device/storage/settings-svc';
import { AppRatingSvc } from './app-rating-svc';

const DAY = 86_400_000;

describe('AppRatingSvc', () => {
  const { platform } = AppGlobals;
  const show = vi.fn(() => Promise.resolve(true));
  const deviceInfo = { isHuawei: false };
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
    show.mockResolvedValue(true);
    TestBed.configureTestingModule({
      providers: [
        { provide: NativePlugins, useValue: { has: () => Promise.resolve(true), attempt: show } },
        { provide: DeviceInfo, useValue: deviceInfo },
        { provide: SettingsSvc, useValue: settings },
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
    show.mockResolvedValue(false);
    expect(await isAsked()).toBe(true);
    buy(SessionIntent.BuyTicket, Currency.Carnet);
    expect(await isAsked()).toBe(true);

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
    ['android', 30],
    ['ios', 120],
  ])('leaves the traveller in peace on %s for a while once the store was asked', async (system, days) => {
    AppGlobals.platform = { ...platform, isAndroid: system === 'android', isIos: system === 'ios' };
    expect(await isAsked()).toBe(true);
    vi.advanceTimersByTime(days * DAY - 1_000);
    expect(await isAsked()).toBe(false);
    vi.advanceTimersByTime(1_000);
    expect(await isAsked()).toBe(true);
  });
});
