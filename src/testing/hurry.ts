/** Until the test is over, or its globals are unstubbed, time-outs and pauses end so many times sooner. */
export function hurry(timesFaster: number): void {
  const { setTimeout, setInterval } = globalThis;
  vi.stubGlobal('setTimeout', (run: () => void, wait = 0) => setTimeout(run, wait / timesFaster));
  vi.stubGlobal('setInterval', (run: () => void, wait = 0) => setInterval(run, wait / timesFaster));
}
