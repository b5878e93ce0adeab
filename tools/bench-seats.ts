import type { Locator, Page } from '@playwright/test';

/** As long as the browser may take to report what it measured. */
const REPORT_MSEC = 500;

const shown = (page: Page, name: string): Locator => page.locator(`${name}:not(.ion-page-hidden)`).last();

async function timeTap(page: Page, target: Locator): Promise<number> {
  await target.waitFor();
  await page.evaluate(() => (window.answers = []));
  await target.tap();
  await page.waitForTimeout(REPORT_MSEC);
  await page.waitForFunction(() => window.answers.length > 0);
  return page.evaluate(() => Math.max(...window.answers));
}

/** Goes on where the search ends, at the passengers, to the seats. */
export async function timeSeats(page: Page): Promise<Record<string, number>> {
  const forms = shown(page, 'page-passengers').locator('passenger-form');
  for (const form of await forms.all()) {
    for (const [field, name] of ['Giulia', 'Bianchi'].entries()) await form.locator('input').nth(field).fill(name);
  }
  await forms.first().locator('input[type=email]').fill('giulia@example.com');
  await shown(page, 'page-passengers').locator('booking-cart tv-cta ion-button').tap();
  await page.locator('seatmap-access-card ion-button').last().tap();

  const map = shown(page, 'page-booking-seatmap');
  const coaches = map.locator('seatmap-compartments button:enabled');
  const seat = map.locator('coach-drawing .seat-free').first();
  await seat.waitFor();
  // Both coaches have been seen once, so that their drawings are there.
  await coaches.last().tap();
  await page.waitForTimeout(2 * REPORT_MSEC);
  return {
    'another coach': await timeTap(page, coaches.first()),
    'another traveller': await timeTap(page, map.locator('seatmap-passengers button').nth(1)),
    'a free seat': await timeTap(page, seat),
  };
}
