/*
 * Checks which page PushOpener opens for the messages it is given, and how long it waits for the
 * app to start. The page stack, the boot state and the campaign report are fakes, while the retry
 * code is real and runs on faked timers. AuthFlow has no logoutEnd here, so no case waits for it.
 */
import { TestBed } from '@angular/core/testing';
import type { PushArchiveItem, PushPayload } from '~/models/analytics/push-message';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { PushManager } from '~/services/analytics/push/push-manager';
import { AuthFlow } from '~/services/customer/auth-flow';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { PushOpener } from './push-opener';

/**
 * The fake PushManager looks at nothing but isClicked.
 */
const message = (isClicked: boolean) => ({ data: { isClicked } }) as PushArchiveItem;
const tapped = message(true);

describe('PushOpener', () => {
  const push = vi.fn(() => Promise.resolve());
  const trackUTMCampaign = vi.fn(() => Promise.resolve());
  let status: { isBootCompletedSuccess: boolean };

  beforeEach(() => {
    vi.clearAllMocks();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
    // The service holds this very object, so a case can end the boot by changing its field.
    status = { isBootCompletedSuccess: true };
    TestBed.configureTestingModule({
      providers: [
        { provide: PageStack, useValue: { active: () => ({ name: 'HomePage' }), push } },
        { provide: AppStatusSvc, useValue: status },
        {
          provide: PushManager,
          useValue: { canPushDetailVisible: ({ isClicked }: PushPayload) => isClicked },
        },
        { provide: AnalyticsSvc, useValue: { trackUTMCampaign } },
        { provide: AuthFlow, useValue: {} },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['a tapped message, and reports its campaign', [tapped], [['PushMessageDetailPage', { push: tapped }]], 1],
    ['the archive for several', [tapped, message(false)], [['PushMessageArchivePage']], 0],
    ['nothing that was not tapped', [message(false)], [], 0],
  ])('opens %s', async (_, messages, opened, reports) => {
    await TestBed.inject(PushOpener).open(messages, 'active');
    expect(push.mock.calls).toEqual(opened);
    expect(trackUTMCampaign).toHaveBeenCalledTimes(reports);
  });

  it('waits until the app has started, but not for ever', async () => {
    status.isBootCompletedSuccess = false;
    const opener = TestBed.inject(PushOpener);
    void opener.open([tapped]);
    // The figures fit waits of 350 ms, 700 ms and so on: the 18th retry comes at 59,850 ms and the
    // 19th at 66,500 ms, which the 7 seconds more take in.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(push).not.toHaveBeenCalled();
    status.isBootCompletedSuccess = true;
    await vi.advanceTimersByTimeAsync(7_000);
    expect(push).toHaveBeenCalledTimes(1);

    status.isBootCompletedSuccess = false;
    void opener.open([tapped]);
    // Twenty such waits add up to 350 x 210 = 73,500 ms. The last try fails there, and a start
    // after it opens nothing.
    await vi.advanceTimersByTimeAsync(73_500);
    status.isBootCompletedSuccess = true;
    await vi.advanceTimersByTimeAsync(60_000);
    expect(push).toHaveBeenCalledTimes(1);
  });
});
