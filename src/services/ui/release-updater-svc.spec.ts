/*
 * Checks how the updater tells a first launch, an update and an ordinary start apart, and what the
 * operator's rules then offer. Storage, the phone's release and the editorial pages come from
 * three variables that a test sets before it boots; settings and app status are the real services.
 * The `device` map outlives each `start`, so a boot sees what the one before it stored, and the
 * order of boots within a test matters.
 */
import { TestBed } from '@angular/core/testing';
import { lastValueFrom, of, throwError } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import type { EditorialPage, ReleaseRule } from '~/models/api/content-server-messages';
import { ErrorApi } from '~/models/api/error-api';
import { StorageKey } from '~/models/device/storage-key';
import { AppVersionSvc } from '~/services/device/app-version-svc';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { EditorialSvc } from '~/services/editorial/editorial-svc';
import { AppStatusSvc } from './app-status-svc';
import { ReleaseUpdaterSvc } from './release-updater-svc';

describe('ReleaseUpdaterSvc', () => {
  let device: Map<string, unknown>;
  let release: () => Promise<{ version: string; build: string }>;
  let pages: Partial<EditorialPage>[] | ErrorApi;

  /** The app's process starts; what is stored on the device is as the last one left it. */
  function start(): ReleaseUpdaterSvc {
    // Drops the services of the last start, so that their fields begin empty again. TestBed also
    // refuses new providers once something has been injected.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        {
          provide: KeyValueStore,
          useValue: {
            // The updater takes only an exact null for a first launch. A Map gives undefined for a
            // missing key, which would pass for a later one.
            get: (key: string) => Promise.resolve(device.get(key) ?? null),
            set: (key: string, value: unknown) => Promise.resolve(device.set(key, value)),
          },
        },
        { provide: AppVersionSvc, useValue: { getRelease: () => release() } },
        {
          provide: EditorialSvc,
          useValue: {
            // Looks at `pages` when called, so a test can change the answer between two boots.
            getEditorialContent: () => (pages instanceof ErrorApi ? throwError(() => pages) : of({ pages })),
          },
        },
      ],
    });
    return TestBed.inject(ReleaseUpdaterSvc);
  }

  // Keeps the order that the updater needs: the settings are loaded before `setUpdateStatus`
  // compares releases, and `sync` relies on that comparison. Without an argument each call is a
  // new process; with a service given, the same process boots again.
  async function boot(releaseUpdaterSvc = start()): Promise<ReleaseUpdaterSvc> {
    releaseUpdaterSvc.initOnPlatformReady();
    await TestBed.inject(SettingsSvc).load();
    await releaseUpdaterSvc.setUpdateStatus();
    // Rejects if the stream ends without a value, so this also holds `sync` to its one emission
    // when there is nothing to read.
    await lastValueFrom(releaseUpdaterSvc.sync());
    return releaseUpdaterSvc;
  }

  const times = ({ isBoardingTime, isUpdateTime }: ReleaseUpdaterSvc) => [isBoardingTime, isUpdateTime];
  const offers = ({ canShowBoarding, canShowSignInOnBoot }: ReleaseUpdaterSvc) => [
    canShowBoarding,
    canShowSignInOnBoot,
  ];
  const runs = (version: string) => () => Promise.resolve({ version, build: '7' });
  const succeed = () => TestBed.inject(AppStatusSvc).updateState({ bootStatus: 'completedSuccess' });

  beforeEach(() => {
    device = new Map();
    release = runs('3.4.0');
    pages = [];
  });

  it('tells the first launch of the app and of each release', async () => {
    // Before `setUpdateStatus` has run, both getters fall back to true. The boot after it finds
    // nothing stored, which makes it a first launch and rules out an update.
    expect(times(start())).toEqual([true, true]);
    expect(times(await boot())).toEqual([true, false]);
    expect(device.get(StorageKey.BoardingTime)).toBe(true);
    expect(device.get(StorageKey.DeviceSettings)).toMatchObject({ release: { version: '3.4.0', build: '7' } });
    expect(times(await boot())).toEqual([false, false]);
    release = runs('3.5.0');
    // The settings still hold 3.4.0, so 3.5.0 is an update. This boot stores 3.5.0, and the next
    // one is ordinary.
    expect(times(await boot())).toEqual([false, true]);
    expect(times(await boot())).toEqual([false, false]);
  });

  it('keeps the first launch until a start succeeds', async () => {
    pages = [{ context: { ios: { release_from: ['0.0.0'], show_boarding: true } } }];
    const releaseUpdaterSvc = await boot();
    // The device now holds a stored value, so a new comparison would give [false, false]. The
    // first answers stay because no success has been reported; `succeed` alone does not change
    // them either, it lets the next boot compare anew.
    await boot(releaseUpdaterSvc);
    expect([times(releaseUpdaterSvc), offers(releaseUpdaterSvc)]).toEqual([
      [true, false],
      [true, false],
    ]);
    succeed();
    expect(times(releaseUpdaterSvc)).toEqual([true, false]);
    expect(times(await boot(releaseUpdaterSvc))).toEqual([false, false]);
  });

  it.each([
    ['fails', () => Promise.reject(new Error('no plugin'))],
    ['never answers', () => new Promise<never>(() => undefined)],
  ])('goes on with the built-in release when the phone %s', async (_, answer) => {
    // Must come before `initOnPlatformReady`, which already starts the timeout on the phone's
    // answer.
    vi.useFakeTimers();
    release = answer;
    const releaseUpdaterSvc = start();
    releaseUpdaterSvc.initOnPlatformReady();
    await TestBed.inject(SettingsSvc).load();
    // Not awaited here: when the phone never answers, this settles only after the clock has moved
    // on by 3,000 ms.
    const status = releaseUpdaterSvc.setUpdateStatus();
    await vi.advanceTimersByTimeAsync(3_000);
    vi.useRealTimers();
    expect(await status).toEqual({ version: AppGlobals.APP_VERSION, build: AppGlobals.APP_BUILD });
  });

  describe('reads the rules', () => {
    const all = { release_from: ['*'], show_boarding: true, show_signin: true };

    // Both results are [boarding, sign-in]: after a first launch with 3.4.0, then after the update
    // to 3.5.0. The `_update` flags decide the second: a missing one offers nothing, but null
    // does, as the second row shows.
    it.each<[rule: ReleaseRule, atFirst: boolean[], atUpdate: boolean[]]>([
      [all, [true, true], [false, false]],
      [{ ...all, show_boarding_update: null }, [true, true], [true, false]],
      [{ ...all, show_boarding: false, show_signin_update: true }, [false, true], [false, true]],
      [{ ...all, release_from: ['0.0.0'] }, [true, true], [false, false]],
      [{ ...all, release_from: undefined }, [false, false], [false, false]],
      [{ ...all, release_target: '' }, [false, false], [false, false]],
      [{ ...all, release_target: '3.4' }, [true, true], [false, false]],
    ])('%j', async (rule, atFirst, atUpdate) => {
      pages = [{ context: { ios: rule } }];
      expect(offers(await boot())).toEqual(atFirst);
      release = runs('3.5.0');
      expect(offers(await boot())).toEqual(atUpdate);
    });

    // Entries are matched against the release the device had before, with the ends of a range
    // included: '*-3.4.0' takes 3.4.0 but not 3.4.1. An entry with two hyphens matches nothing,
    // and '3.4' equals 3.4.0 without covering 3.4.1.
    it.each([
      ['3.0.0-*', '3.4.0', true],
      ['3.0.0-*', '2.9.9', false],
      ['*-3.4.0', '3.4.0', true],
      ['*-3.4.0', '3.4.1', false],
      ['3.0-3.1-3.2', '3.1', false],
      ['3.4', '3.4.0', true],
      ['3.4', '3.4.1', false],
    ])('from %s for a device with %s: %s', async (entry, before, isShown) => {
      release = runs(before);
      await boot();
      release = runs('9.0.0');
      // '0.0.1' fits none of the devices above, so a true result shows that one matching entry is
      // enough.
      pages = [{ context: { ios: { release_from: ['0.0.1', entry], show_boarding_update: true } } }];
      expect(offers(await boot())).toEqual([isShown, false]);
    });

    it('of its own platform, and offers nothing after a failure', async () => {
      for (const answer of [[], [{}], [{ context: { android: all } }], new ErrorApi()]) {
        // Makes every round a first launch. Otherwise `sync` would skip the reading from the
        // second round on, and the checks would pass without trying the answer.
        device.clear();
        pages = answer;
        const releaseUpdaterSvc = await boot();
        expect(offers(releaseUpdaterSvc)).toEqual([false, false]);
        expect(releaseUpdaterSvc.getBoardingContents(true)).toEqual([]);
      }
    });

    it('and gives each traveller the slides that are for them', async () => {
      // A slide without restrictions goes to everybody, the second only to guests and the third
      // only to customers.
      const contents = [{ title: 'all' }, { restrictions: ['Anonymous'] }, { restrictions: ['loyalty'] }];
      pages = [{ context: { ios: all }, contents }];
      const releaseUpdaterSvc = await boot();
      expect(releaseUpdaterSvc.getBoardingContents(true)).toEqual([contents[0], contents[1]]);
      expect(releaseUpdaterSvc.getBoardingContents(false)).toEqual([contents[0], contents[2]]);
    });
  });
});
