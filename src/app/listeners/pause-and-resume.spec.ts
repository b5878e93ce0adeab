/*
 * Drives PauseAndResume through pauses, resumes, link arrivals and the end of the boot, on a faked
 * clock. The pause stamp goes through the real KeyValueStore; the page and the link are fakes that
 * a case changes through shownPage and link. Two outcomes are watched: what the page is told about
 * the length of the pause, and whether a waiting link is followed.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import { StorageKey } from '~/models/device/storage-key';
import { NavPages } from '~/models/ui/nav-pages';
import { StoreHelper } from '~/services/booking/store-helper';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { NavigationHelper } from '~/services/ui/navigation/navigation-helper';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';
import { PauseAndResume } from './pause-and-resume';

describe('PauseAndResume', () => {
  const onPlatformResume = vi.fn();
  const resetToHomePage = vi.fn();
  const consumeDeferredLink = vi.fn();
  const arrivals = new Subject<void>();
  let shownPage: string | undefined;
  let link: string | null;
  let app: PauseAndResume;

  beforeEach(() => {
    vi.clearAllMocks();
    // Other timers stay real. setTimeout holds back the link step, and Date gives the stamp and
    // the start of the span for links.
    vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] });
    // This flag lives outside the injector, so a pause in one case would otherwise reach the next.
    AppGlobals.platform.isPlatformInPause = false;
    shownPage = NavPages.BOOKING_SEARCH;
    link = null;
    const deepLinker = {
      arrivals,
      // Without a name any waiting link counts, with one only that link: while offers waits,
      // asking for home gives false.
      hasDeferredDLink: (name?: string) => link !== null && (name ?? link) === link,
      consumeDeferredLink,
      set manualDeferredDLink(value: null) {
        link = value;
      },
    };
    TestBed.configureTestingModule({
      providers: [
        {
          provide: PageStack,
          useValue: { active: () => shownPage && { name: shownPage, instance: { onPlatformResume } } },
        },
        { provide: Windows, useValue: { top: () => undefined } },
        { provide: DeepLinker, useValue: deepLinker },
        { provide: NavigationHelper, useValue: { resetToHomePage } },
        { provide: StoreHelper, useValue: { resetBookingState: () => undefined } },
      ],
    });
    app = TestBed.inject(PauseAndResume);
  });

  afterEach(() => vi.useRealTimers());

  it.each([
    ['short', 60_000, false],
    ['long', AppGlobals.HTTP.backgroundWarningMsec + 1, true],
  ])('tells the page that the pause was %s', async (_, msec, isLong) => {
    app.onPlatformPause();
    vi.setSystemTime(Date.now() + msec);
    await app.onPlatformResume();
    expect(onPlatformResume).toHaveBeenCalledExactlyOnceWith(isLong);
    expect(await TestBed.inject(KeyValueStore).get(StorageKey.SessionPauseTimestamp)).toBeNull();
  });

  it('counts a pause that nobody noted as long, and keeps the stamp of a new one', async () => {
    // The new pause begins between the reading of the old stamp and its removal, where the flag
    // set by onPlatformPause stops the removal.
    onPlatformResume.mockImplementation(() => app.onPlatformPause());
    await app.onPlatformResume();
    expect(onPlatformResume).toHaveBeenCalledExactlyOnceWith(true);
    expect(await TestBed.inject(KeyValueStore).get(StorageKey.SessionPauseTimestamp)).toBe(Date.now());
  });

  // The last two numbers are the resets to Home and the links handed on. A link to Home is dropped
  // once Home is shown; offers stays set because the fake consumeDeferredLink clears nothing.
  it.each([
    ['Home, which is then shown', 'home', NavPages.BOOKING_SEARCH, 1, 0],
    ['another place, from Home', 'offers', NavPages.HOME, 0, 1],
  ])('follows a waiting link to %s', async (_, target, shown, resets, followed) => {
    shownPage = shown;
    link = target;
    await app.onPlatformResume();
    await vi.advanceTimersByTimeAsync(300);
    expect(resetToHomePage).toHaveBeenCalledTimes(resets);
    expect(consumeDeferredLink).toHaveBeenCalledTimes(followed);
    expect(link).toBe(followed ? target : null);
  });

  // At 3 seconds the link is inside the 10 second span, at exactly 10 it is already late. The span
  // counts from the finished boot that listen() finds.
  it.each([
    ['follows a link that the phone finds out a little later', 3_000, 'completedSuccess', 1],
    ['lets one wait that comes when nobody expects it', 10_000, 'completedSuccess', 0],
    ['lets one wait while the app still starts', 3_000, 'loading', 0],
  ] as const)('%s', async (_, later, bootStatus, followed) => {
    TestBed.inject(AppStatusSvc).updateState({ bootStatus });
    app.listen();
    vi.setSystemTime(Date.now() + later);
    link = 'offers';
    arrivals.next();
    await vi.waitFor(() => expect(consumeDeferredLink).toHaveBeenCalledTimes(followed));
  });

  it('follows a link that came after the boot had looked for one, however long the boot took', async () => {
    const appStatusSvc = TestBed.inject(AppStatusSvc);
    appStatusSvc.updateState({ bootStatus: 'loading' });
    app.listen();
    // 30 seconds exceed the span, yet the end of the boot starts it anew and then looks for a link
    // itself.
    vi.setSystemTime(Date.now() + 30_000);
    link = 'offers';
    arrivals.next();
    expect(consumeDeferredLink).not.toHaveBeenCalled();
    appStatusSvc.updateState({ bootStatus: 'completedSuccess' });
    await vi.waitFor(() => expect(consumeDeferredLink).toHaveBeenCalledOnce());
  });

  it('leaves a waiting link to the boot that is still running', async () => {
    // No active page is how a running boot looks to followWaitingLink, which then returns before
    // it touches the booking state.
    shownPage = undefined;
    link = 'offers';
    await app.onPlatformResume();
    await vi.advanceTimersByTimeAsync(300);
    expect(resetToHomePage).not.toHaveBeenCalled();
    expect(consumeDeferredLink).not.toHaveBeenCalled();
  });
});
