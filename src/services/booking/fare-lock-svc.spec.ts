import { TestBed } from '@angular/core/testing';
import type { FareLockChoice, FareLockInfo } from '~/models/booking/fares/fare-lock-info-reducer';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';
import { Windows } from '~/services/ui/overlays/windows';
import { FareLockSvc } from './fare-lock-svc';

const choice = { fareLockID: 1 } as FareLockChoice;
const createInfo = (idleTimeoutMSec: number, choices = [choice]): FareLockInfo => ({
  choices,
  idleTimeoutMSec,
  durationTimeoutMSec: 9000,
});

describe('FareLockSvc', () => {
  let svc: FareLockSvc;
  let answer: (choice?: FareLockChoice | null) => void;
  const open = vi.fn();
  const setCurrentScreen = vi.fn();
  const onResponse = vi.fn();

  beforeEach(() => {
    vi.useFakeTimers();
    vi.resetAllMocks();
    open.mockImplementation(() => Promise.resolve({ closed: new Promise((resolve) => (answer = resolve)) }));
    TestBed.configureTestingModule({
      providers: [
        { provide: Windows, useValue: { open } },
        { provide: AnalyticsSvc, useValue: { setCurrentScreen } },
      ],
    });
    svc = TestBed.inject(FareLockSvc);
  });
  afterEach(() => vi.useRealTimers());

  const answerWith = async (given?: FareLockChoice | null) => {
    answer(given);
    await vi.advanceTimersByTimeAsync(20_000);
  };

  it('offers once, after the time of the last offer alone, and hands the answer on', async () => {
    const forgotten = vi.fn();
    svc.initTask(createInfo(2000), forgotten);
    const info = createInfo(3000);
    svc.initTask(info, onResponse);
    await vi.advanceTimersByTimeAsync(2999);
    expect(open).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(open).toHaveBeenCalledWith(
      'FareLockOffersContent',
      { info },
      expect.objectContaining({ backdropDismiss: false }),
    );

    await answerWith(choice);
    expect(onResponse.mock.calls).toEqual([[choice]]);
    expect([open, setCurrentScreen, forgotten].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0]);
  });

  it('takes a window that was closed without an answer for a refusal', async () => {
    svc.initTask(createInfo(1000), onResponse, false);
    await vi.advanceTimersByTimeAsync(5000);
    expect(open).not.toHaveBeenCalled();
    svc.startTask();
    await vi.advanceTimersByTimeAsync(1000);
    await answerWith(undefined);
    expect(onResponse.mock.calls).toEqual([[null]]);
  });

  it.each([0, 1500])('takes back an offer when the traveller goes on, also one that opens %i ms late', async (late) => {
    const close = vi.fn(() => answer());
    const closed = new Promise((resolve) => (answer = resolve));
    open.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve({ close, closed }), late)));
    svc.initTask(createInfo(1000), onResponse);
    await vi.advanceTimersByTimeAsync(1001);
    svc.disposeTask();
    svc.initTask(createInfo(60_000), onResponse);
    await vi.advanceTimersByTimeAsync(20_000);
    expect(close).toHaveBeenCalledOnce();
    expect(onResponse).not.toHaveBeenCalled();
  });

  it('waits until other windows are closed, and then as long as before', async () => {
    const whenClosed = () => new Promise<boolean>((resolve) => setTimeout(() => resolve(true), 4000));
    vi.spyOn(TestBed.inject(OverlayWatch), 'whenFree').mockImplementationOnce(whenClosed);
    svc.initTask(createInfo(1000), onResponse);
    await vi.advanceTimersByTimeAsync(5999);
    expect(open).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(open).toHaveBeenCalledOnce();
  });

  it.each([null, createInfo(1000, [])])('waits for nothing without an offer: %o', async (info) => {
    svc.initTask(info, onResponse);
    svc.startTask();
    await vi.advanceTimersByTimeAsync(5000);
    expect(open).not.toHaveBeenCalled();
  });
});
