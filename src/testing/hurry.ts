/** A call's time-out leaves a busy machine this much time to answer. */
const LEEWAY_MSEC = 400;

/** Until the test is over, or its globals are unstubbed, time-outs and pauses end so many times sooner. */
export function hurry(timesFaster: number): void {
  const { setTimeout, setInterval } = globalThis;
  const shorten = (wait: number) => wait / timesFaster + (wait >= 10_000 ? LEEWAY_MSEC : 0);
  vi.stubGlobal('setTimeout', (run: () => void, wait = 0) => setTimeout(run, shorten(wait)));
  vi.stubGlobal('setInterval', (run: () => void, wait = 0) => setInterval(run, wait / timesFaster));
}
