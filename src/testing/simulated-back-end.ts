import { readFile } from 'node:fs/promises';
import { DestroyRef, inject, makeEnvironmentProviders, provideEnvironmentInitializer } from '@angular/core';
import type { EnvironmentProviders } from '@angular/core';
import { lastValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { provideBackEndHttp } from '~/services/api/provide-back-end-http';
import { createSimulator } from '../../simulator/simulator';
import type { Simulator } from '../../simulator/simulator';

/** The files that come with the app are those of the project. */
function readAsset(address: unknown): Promise<Response> | undefined {
  if (typeof address !== 'string' || !address.startsWith('assets/')) return undefined;
  return readFile(`src/${address}`).then(
    (content) => new Response(new Uint8Array(content)),
    () => new Response(null, { status: 404 }),
  );
}

/**
 * Lets a test's HTTP calls reach a simulated operator of its own, through the app's real HTTP client:
 *
 *     let simulator: Simulator;
 *     beforeEach(() => {
 *       simulator = createSimulator();
 *       TestBed.configureTestingModule({ providers: [provideSimulatedBackEnd(simulator)] });
 *     });
 */
export function provideSimulatedBackEnd(simulator: Simulator = createSimulator()): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideBackEndHttp(),
    provideEnvironmentInitializer(() => {
      const { fetch } = globalThis;
      globalThis.fetch = (...request) => readAsset(request[0]) ?? simulator.fetch(...request);
      inject(DestroyRef).onDestroy(() => (globalThis.fetch = fetch));
    }),
  ]);
}

/** Encryption runs beside the event loop and takes real time, which the app's clock must not overtake. */
const encryptions = new Set<Promise<unknown>>();
const subtle = SubtleCrypto.prototype as unknown as Record<string, (...args: unknown[]) => Promise<unknown>>;
for (const job of ['generateKey', 'encrypt', 'decrypt']) {
  const run = subtle[job];
  subtle[job] = function (...args) {
    const done = run.apply(this, args);
    encryptions.add(done);
    void done.catch(() => undefined).finally(() => encryptions.delete(done));
    return done;
  };
}

const VIRTUAL_STEP_MSEC = 50;
const VIRTUAL_LIMIT_MSEC = 10 * 60_000;

/**
 * The stream's last value, without waiting in real time for time-outs and pauses. Fails with the stream's own
 * failure, or when there is no end after ten minutes on the app's clock.
 */
export async function lastValueInVirtualTime<T>(stream: Observable<T>): Promise<T> {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  try {
    let isSettled = false;
    const outcome = lastValueFrom(stream).finally(() => (isSettled = true));
    outcome.catch(() => undefined);
    for (let passed = 0; !isSettled; passed += VIRTUAL_STEP_MSEC) {
      if (passed > VIRTUAL_LIMIT_MSEC) throw new Error('The stream hangs');
      // Answers and storage need turns of the real event loop.
      for (let turn = 0; turn < 5; turn++) {
        await new Promise(setImmediate);
        await Promise.allSettled(encryptions);
      }
      await vi.advanceTimersByTimeAsync(VIRTUAL_STEP_MSEC);
    }
    return await outcome;
  } finally {
    vi.useRealTimers();
  }
}

/** The same, but a failure comes as a value. */
export const outcomeOf = (stream: Observable<unknown>): Promise<unknown> =>
  lastValueInVirtualTime(stream).catch((failure: unknown) => failure);
