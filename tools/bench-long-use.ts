import type { Page } from '@playwright/test';
import { boot } from '../e2e/fixtures';
import { acceptTerms, enterCard, openMeans } from '../e2e/payment-walk';
import { bookFor, chooseFare, searchTrains, shown } from '../e2e/purchase-walk';

export const LONG_USE = 10;
/** Pages that were left go a while after Home is there. */
const REST_MSEC = 2_000;

/** What the page holds in memory. */
export interface Kept {
  readonly nodes: number;
  readonly listeners: number;
}

async function buyTicket(page: Page): Promise<void> {
  await searchTrains(page, [10], () => Promise.resolve());
  await chooseFare(shown(page, 'page-booking-results'), 0, 0);
  const payment = await bookFor(page, 'Anna Rossi anna@example.com');
  const card = await openMeans(payment, 'Credit card');
  await enterCard(card, '4242 4242 4242 4242');
  await acceptTerms(card);
  await card.getByRole('button', { name: 'Pay now' }).click();
  await shown(page, 'page-booking-thankyou').locator('ion-footer ion-button').click();
  await page.locator('page-home').waitFor();
}

async function countKept(page: Page): Promise<Kept> {
  await page.waitForTimeout(REST_MSEC);
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Performance.enable');
  await devTools.send('HeapProfiler.collectGarbage');
  const { metrics } = await devTools.send('Performance.getMetrics');
  await devTools.detach();
  const read = (wanted: string) => metrics.find(({ name }) => name === wanted)?.value ?? NaN;
  return { nodes: read('Nodes'), listeners: read('JSEventListeners') };
}

/** At Home after the first search and purchase, since which all code and all texts are there, and after the last one. */
export async function watchLongUse(page: Page): Promise<[first: Kept, last: Kept]> {
  await boot(page);
  await buyTicket(page);
  const first = await countKept(page);
  for (let purchase = 1; purchase < LONG_USE; purchase++) await buyTicket(page);
  return [first, await countKept(page)];
}
