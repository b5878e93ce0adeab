import type { Page } from '@playwright/test';
import { REPORT_MSEC, shown, timeTap } from './bench-purchase';

/** Goes on where the purchase ends, at the payment, to the seats. */
export async function timeSeats(page: Page): Promise<Record<string, number>> {
  await page.locator('seatmap-access-card ion-button').last().tap();

  const map = shown(page, 'page-booking-seatmap');
  const coaches = map.locator('seatmap-compartments button:enabled');
  const seat = map.locator('coach-drawing .seat-free').first();
  await seat.waitFor();
  // Both coaches have been seen once, so that their drawings are there.
  await coaches.last().tap();
  await page.waitForTimeout(2 * REPORT_MSEC);
  return {
    'A tap on another coach': await timeTap(page, coaches.first()),
    'A tap on another traveller': await timeTap(page, map.locator('seatmap-passengers button').nth(1)),
    'A tap on a free seat': await timeTap(page, seat),
  };
}
