import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import { PushOnPhone } from '~/services/analytics/push/push-on-phone';
import type { AutologinResult } from '~/services/customer/auth-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { ReleaseUpdaterSvc } from '~/services/ui/release-updater-svc';
import { RootWindows } from '~/services/ui/overlays/root-windows';
import { LaunchOffers } from './launch-offers';

const { CheckVersionWarning, AuthenticationFailedWithCredentials } = ErrorCode;

describe('LaunchOffers', () => {
  const done: string[] = [];
  const note = (what: string) => (detail?: number) => {
    done.push(detail === undefined ? what : `${what} ${detail}`);
    return Promise.resolve();
  };
  const noteAndEmit = (what: string) => () => of(void note(what)());
  const pushManager = {
    consumeCachedPush: note('cached push'),
    enablePushSettings_FirstBoot: noteAndEmit('push'),
  };
  const refused = new ErrorApi({ code: AuthenticationFailedWithCredentials });
  const answer = { Warnings: [{ Code: 1 }, { Code: CheckVersionWarning }] } as AutologinResult[0];

  beforeEach(() => {
    done.length = 0;
    vi.useFakeTimers();
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['the first launch', { isBoardingTime: true }, ['greeting', 'push']],
    ['the first launch of a release', { isUpdateTime: true }, ['greeting']],
    ['any other, when the customer’s password no longer works', {}, ['login']],
  ])('shows what is due at %s', async (_, launch, expected) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthSvc, useValue: { isCustomerLogged: () => false, isAnonymousUser: () => true } },
        { provide: DeepLinker, useValue: { consumeDeferredLink: note('link after') } },
        {
          provide: PushOnPhone,
          useValue: { run: (task: (pushManager: object) => Promise<void>) => task(pushManager) },
        },
        { provide: ReleaseUpdaterSvc, useValue: launch },
        {
          provide: RootWindows,
          useValue: {
            boardingTimeFlow: () => note('greeting')(),
            openLoginPage: () => note('login')(),
            showReleaseWarningModal: note('release'),
          },
        },
      ],
    });
    await TestBed.inject(LaunchOffers).show([answer, true, refused]);
    await vi.advanceTimersByTimeAsync(4_000);
    expect(done).toEqual(['link after 500', 'cached push', `release ${CheckVersionWarning}`, ...expected]);
  });
});
