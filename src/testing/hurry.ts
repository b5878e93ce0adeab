/**
 * Until the test is over, or its globals are unstubbed, time-outs and pauses end so many times sooner. They count each
 * second: while a busy machine stands still only one passes, and no time-out overtakes an answer.
 */
export function hurry(timesFaster: number): void {
  const { setInterval, clearInterval } = globalThis;
  const repeat = (run: () => void, wait = 0) => {
    const seconds = Math.ceil(wait / 1_000) || 1;
    let passed = 0;
    return setInterval(() => ++passed % seconds === 0 && run(), wait / seconds / timesFaster);
  };
  vi.stubGlobal('setInterval', repeat);
  vi.stubGlobal('setTimeout', (run: () => void, wait?: number) => {
    const timer = repeat(() => {
      clearInterval(timer);
      run();
    }, wait);
    return timer;
  });
}
