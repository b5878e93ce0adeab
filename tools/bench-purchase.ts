import type { Locator, Page } from '@playwright/test';
import { Recording } from './recording';

/** How long the processor works for each step. */
export interface PurchaseTimes {
  /** From the parsed answer until trains fill the screen, and until the last one is in the list. */
  readonly first: number;
  readonly last: number;
  /** From each touch or key to the frame that answers it. */
  readonly answers: Readonly<Record<string, number>>;
  /** From the parsed answer of the held booking until its payment is shown. */
  readonly payment: number;
}

/** As long as the browser may take to report what it measured. */
export const REPORT_MSEC = 500;
const PASSENGERS = 5;

export const shown = (page: Page, name: string): Locator => page.locator(`${name}:not(.ion-page-hidden)`).last();

/** No function in the page may have a name: the runner of this file would add a helper that the page does not have. */
const watch = (page: Page, trains: number): Promise<unknown> =>
  page.addInitScript((trains) => {
    const parse = JSON.parse;
    JSON.parse = (...args) => {
      const value = parse(...args) as object | null;
      if (value && ('JourneyDateMarkets' in value || 'Booking' in value)) performance.mark('parsed');
      return value;
    };
    const awaited = new Map([
      ['first train', { seen: 'page-booking-results:not(.ion-page-invisible) journey-item', count: 1 }],
      ['last train', { seen: 'page-booking-results:not(.ion-page-invisible) journey-item', count: trains }],
      ['payment', { seen: 'page-booking-payment:not(.ion-page-invisible) payment-recap .total', count: 1 }],
    ]);
    new MutationObserver(() => {
      for (const [name, { seen, count }] of awaited) {
        if (document.querySelectorAll(seen).length < count) continue;
        awaited.delete(name);
        // The frame that shows it is over with the first task after it.
        requestAnimationFrame(() => setTimeout(() => performance.mark(name)));
      }
    }).observe(document, { childList: true, subtree: true, attributeFilter: ['class'] });
  }, trains);

async function timeAnswer(page: Page, act: () => Promise<void>): Promise<number> {
  const recording = await Recording.make(page, async () => {
    await act();
    await page.waitForTimeout(REPORT_MSEC);
  });
  return recording.answer;
}

export async function timeTap(page: Page, target: Locator): Promise<number> {
  await target.waitFor();
  return timeAnswer(page, () => target.tap());
}

const waitForMark = (page: Page, name: string) =>
  page.waitForFunction((name) => performance.getEntriesByName(name).length > 0, name);

/** Walks from Home to the payment of a ticket for five, by a search that finds so many trains. */
export async function timePurchase(page: Page, trains: number): Promise<PurchaseTimes> {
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

  const answers: Record<string, number> = {};
  const onePassengerMore = form.locator('stepper-button button').last();
  answers['A tap on one more passenger'] = await timeTap(page, onePassengerMore);
  for (let count = 2; count < PASSENGERS; count++) await onePassengerMore.tap();
  answers['A tap on the calendar'] = await timeTap(page, form.locator('datepicker-pnl button').first());
  await page.locator('ion-modal').getByRole('grid').nth(1).getByRole('button').nth(9).tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  const search = await Recording.make(page, async () => {
    await form.locator('ion-footer ion-button').tap();
    await waitForMark(page, 'last train');
  });
  answers['A tap on the search'] = search.answer;

  answers['A tap on an itinerary'] = await timeTap(page, results.locator('.course').first());
  answers['A tap on a train'] = await timeTap(page, results.locator('.choice').nth(1));
  answers['A tap on a fare'] = await timeTap(page, results.getByRole('radio').nth(1));
  answers['A tap on the cart'] = await timeTap(page, results.locator('.total'));
  await results.locator('.total').tap();
  answers['A tap from the fares back to the trains'] = await timeTap(page, results.locator('tv-back button'));
  const otherTrains = page.waitForResponse(/GetAvailableTrains$/);
  answers['A tap on another day'] = await timeTap(page, results.locator('bestprice-calendar .day').last());
  await (await otherTrains).finished();
  await page.waitForTimeout(REPORT_MSEC);

  await results.locator('.choice').nth(1).tap();
  // The second one has terms to agree to.
  await results.getByRole('radio').first().tap();
  await results.locator('booking-cart tv-cta ion-button').tap();
  const passengers = shown(page, 'page-passengers');
  const box = (passenger: number, field: number) =>
    passengers.locator('passenger-form').nth(passenger).locator('input').nth(field);
  await box(PASSENGERS - 1, 0).tap();
  answers[`A key typed for one of ${PASSENGERS} passengers`] = await timeAnswer(page, () =>
    box(PASSENGERS - 1, 0).press('a'),
  );
  for (let passenger = 0; passenger < PASSENGERS; passenger++) {
    await box(passenger, 0).fill('Anna');
    await box(passenger, 1).fill('Rossi');
  }
  await box(0, 2).fill('anna@example.com');
  const hold = await Recording.make(page, async () => {
    await passengers.locator('booking-cart tv-cta ion-button').tap();
    await waitForMark(page, 'payment');
  });

  const means = shown(page, 'page-booking-payment').locator('payment-selector tv-panel button');
  await page.waitForTimeout(REPORT_MSEC);
  answers['A tap on a card as means of payment'] = await timeTap(page, means.first());
  return {
    first: search.between('parsed', 'first train'),
    last: search.between('parsed', 'last train'),
    payment: hold.between('parsed', 'payment'),
    answers,
  };
}
