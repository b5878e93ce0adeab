import type { Locator, Page } from '@playwright/test';

interface Sight {
  /** The answer with the trains. */
  parsed: number;
  first?: number;
  last?: number;
}

declare global {
  interface Window {
    /** How long the browser took to show an answer to each part of a tap: the press, its end, the click. */
    answers: number[];
    trains?: Sight;
  }
}

export interface SearchTimes {
  /** From the parsed answer until trains fill the screen, and until the last one is in the list. */
  readonly first: number;
  readonly last: number;
  /** From each touch to the frame that answers it. */
  readonly taps: Readonly<Record<string, number>>;
  /** The same for a key that is pressed among the forms of all passengers. */
  readonly key: number;
}

/** As long as the browser may take to report what it measured. */
const REPORT_MSEC = 500;
export const PASSENGERS = 5;

const shown = (page: Page, name: string): Locator => page.locator(`${name}:not(.ion-page-hidden)`).last();

/** No function in the page may have a name: the runner of this file would add a helper that the page does not have. */
const watch = (page: Page, trains: number): Promise<unknown> =>
  page.addInitScript((trains) => {
    window.answers = [];
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) window.answers.push(duration);
    }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);

    const parse = JSON.parse;
    JSON.parse = (...args) => {
      const value = parse(...args) as { JourneyDateMarkets?: unknown } | null;
      if (value?.JourneyDateMarkets) window.trains ??= { parsed: performance.now() };
      return value;
    };
    new MutationObserver((_, observer) => {
      const seen = window.trains;
      const count = document.querySelectorAll('page-booking-results:not(.ion-page-invisible) journey-item').length;
      if (!seen || count === 0) return;
      const field = count < trains ? 'first' : 'last';
      if (field in seen) return;
      seen[field] = undefined;
      if (field === 'last') observer.disconnect();
      // The frame that shows them is over with the first task after it.
      requestAnimationFrame(() => setTimeout(() => (seen[field] = performance.now())));
    }).observe(document, { childList: true, subtree: true, attributeFilter: ['class'] });
  }, trains);

async function timeTap(page: Page, target: Locator): Promise<number> {
  await target.waitFor();
  return timeAnswer(page, () => target.tap());
}

async function timeAnswer(page: Page, act: () => Promise<void>): Promise<number> {
  await page.evaluate(() => (window.answers = []));
  await act();
  await page.waitForTimeout(REPORT_MSEC);
  await page.waitForFunction(() => window.answers.length > 0);
  return page.evaluate(() => Math.max(...window.answers));
}

/** Walks from Home to a fare of a search that finds so many trains, and on to the passengers. The processor is slowed down from the search on. */
export async function timeSearch(page: Page, trains: number, slowDown: () => Promise<unknown>): Promise<SearchTimes> {
  await watch(page, trains);
  await page.goto('./');
  await page.locator('app-loader').waitFor({ state: 'detached' });
  await page.locator('page-home route-pnl button').first().tap();
  for (const [end, station] of ['Roma Termini', 'Milano Centrale'].entries()) {
    const finder = page.locator('page-station-finder').nth(end);
    await finder.locator('input:focus').fill(station);
    await finder.locator('.tv-row', { hasText: station }).first().tap();
  }
  const form = shown(page, 'page-search');
  const results = shown(page, 'page-booking-results');
  await form.waitFor();
  await slowDown();

  const taps: Record<string, number> = {};
  const onePassengerMore = form.locator('stepper-button button').last();
  taps['one more passenger'] = await timeTap(page, onePassengerMore);
  for (let count = 2; count < PASSENGERS; count++) await onePassengerMore.tap();
  taps['the calendar'] = await timeTap(page, form.locator('datepicker-pnl button').first());
  await page.locator('ion-modal').getByRole('grid').nth(1).getByRole('button').nth(9).tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  taps['the search'] = await timeTap(page, form.locator('ion-footer ion-button'));
  await page.waitForFunction(() => window.trains?.last);
  const { parsed, first = NaN, last = NaN } = (await page.evaluate(() => window.trains)) as Sight;

  taps['an itinerary'] = await timeTap(page, results.locator('.course').first());
  taps['a train'] = await timeTap(page, results.locator('.choice').nth(1));
  taps['a fare'] = await timeTap(page, results.getByRole('radio').nth(1));
  taps['the cart'] = await timeTap(page, results.locator('.total'));
  await results.locator('.total').tap();
  taps['the way back'] = await timeTap(page, results.locator('tv-back button'));
  const otherTrains = page.waitForResponse(/GetAvailableTrains$/);
  taps['another day'] = await timeTap(page, results.locator('bestprice-calendar .day').last());
  await (await otherTrains).finished();
  await page.waitForTimeout(REPORT_MSEC);

  await results.locator('.choice').nth(1).tap();
  // The second one has terms to agree to.
  await results.getByRole('radio').first().tap();
  await results.locator('booking-cart tv-cta ion-button').tap();
  const name = page
    .locator('passenger-form')
    .nth(PASSENGERS - 2)
    .locator('input')
    .first();
  await name.tap();
  const key = await timeAnswer(page, () => name.press('a'));
  return { first: first - parsed, last: last - parsed, taps, key };
}
