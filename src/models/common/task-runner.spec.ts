import { TaskRunner } from './task-runner';

describe('TaskRunner', () => {
  let action: ReturnType<typeof vi.fn<() => unknown>>;
  let runner: TaskRunner;

  beforeEach(() => {
    vi.useFakeTimers();
    action = vi.fn();
    runner = new TaskRunner(action, { intervalMSec: 1000 });
    runner.start();
  });
  afterEach(() => {
    runner.dispose();
    vi.useRealTimers();
  });

  const runsAfter = async (mSec: number) => {
    await vi.advanceTimersByTimeAsync(mSec);
    return action.mock.calls.length;
  };

  it('counts the interval from the end of a run', async () => {
    action.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 500)));
    expect(await runsAfter(999)).toBe(0);
    expect(await runsAfter(1)).toBe(1);
    expect(await runsAfter(1499)).toBe(1);
    expect(await runsAfter(1)).toBe(2);
  });

  it('still does the run that is due after a stop, and none after a dispose', async () => {
    runner.stop();
    expect(await runsAfter(5000)).toBe(1);
    runner.start();
    runner.dispose();
    expect(await runsAfter(5000)).toBe(1);
  });

  it('keeps one chain of runs when it is stopped and started, also from within a run', async () => {
    await runsAfter(500);
    runner.stop();
    runner.start();
    expect(await runsAfter(999)).toBe(0);
    action.mockImplementationOnce(() => {
      runner.stop();
      runner.start();
    });
    expect(await runsAfter(3001)).toBe(4);
  });

  it('goes on after a failed run', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    action.mockRejectedValueOnce(new Error('offline'));
    expect(await runsAfter(2000)).toBe(2);
    expect(log).toHaveBeenCalledOnce();
    log.mockRestore();
  });
});
