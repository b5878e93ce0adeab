import type { Page } from '@playwright/test';

interface TraceEvent {
  readonly name: string;
  readonly ph: string;
  readonly pid: number;
  readonly tid: number;
  /** In microseconds, as are the next two: how long it took, and how long of that its thread had the processor. */
  readonly ts: number;
  readonly dur?: number;
  readonly tdur?: number;
  readonly args: { readonly data?: { readonly duration?: number } };
}

const CATEGORIES = ['toplevel', 'devtools.timeline', 'blink.user_timing'];
const USEC_PER_MSEC = 1000;

/**
 * What the page's thread did for a while. It tells how long the thread had the processor, not how late it was by the
 * clock: other programs on the machine hardly change that.
 */
export class Recording {
  private constructor(private readonly events: readonly TraceEvent[]) {}

  static async make(page: Page, act: () => Promise<unknown>): Promise<Recording> {
    const browser = page.context().browser();
    if (!browser) throw new Error('The page has no browser');
    await browser.startTracing(page, { categories: CATEGORIES });
    await act();
    const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { traceEvents: TraceEvent[] };
    return new Recording(traceEvents);
  }

  /** The most work that stood between a part of a tap or key (the press, its end, the click) and the frame that answers it. */
  get answer(): number {
    const parts = this.events.filter(({ name, ph }) => name === 'EventTiming' && ph === 'b');
    if (parts.length === 0) throw new Error('The page was not touched');
    return Math.max(
      ...parts.map((part) => this.worked(part, part.ts + (part.args.data?.duration ?? 0) * USEC_PER_MSEC)),
    );
  }

  /** From the last mark of the first name before one of the second, see `performance.mark`. */
  between(from: string, to: string): number {
    const end = this.events.find(({ name }) => name === to);
    const begin =
      end && this.events.filter(({ name, ts }) => name === from && ts < end.ts).sort((a, b) => b.ts - a.ts)[0];
    if (!begin) throw new Error(`"${from}" and "${to}" were not seen one after the other`);
    return this.worked(begin, end.ts);
  }

  private worked({ pid, tid, ts: from }: TraceEvent, to: number): number {
    let sum = 0;
    for (const { name, pid: process, tid: thread, ts, dur = 0, tdur = 0 } of this.events) {
      if (name !== 'ThreadControllerImpl::RunTask' || process !== pid || thread !== tid || dur === 0) continue;
      const inside = Math.min(ts + dur, to) - Math.max(ts, from);
      if (inside > 0) sum += (tdur * inside) / dur;
    }
    return sum / USEC_PER_MSEC;
  }
}
