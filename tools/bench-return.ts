import type { Page } from '@playwright/test';
import { boot } from '../e2e/fixtures';
import { chooseFare, searchTrains, shown } from '../e2e/purchase-walk';
import { timeTap } from './bench-purchase';

/** Searches anew, there and back: the purchase that is timed goes one way. */
export async function timeReturn(page: Page): Promise<Record<string, number>> {
  await boot(page);
  await searchTrains(page, [10, 12], () => Promise.resolve());
  const results = shown(page, 'page-booking-results');
  await chooseFare(results, 1, 0);
  const goOn = results.locator('booking-cart tv-cta ion-button');
  return { 'A tap from the outward fares to the return trains': await timeTap(page, goOn) };
}
