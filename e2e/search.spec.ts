import type { Locator, Page } from '@playwright/test';
import { expect, expectAccessible, test } from './fixtures';

const form = (app: Page) => app.locator('page-search:not(.ion-page-hidden)');
const button = (app: Page, name: string | RegExp) => form(app).getByRole('button', { name });

async function tapTwice(app: Page, target: Locator): Promise<void> {
  const { x = 0, y = 0, width = 0, height = 0 } = (await target.boundingBox()) ?? {};
  for (let tap = 0; tap < 2; tap++) {
    await app.touchscreen.tap(x + width / 2, y + height / 2);
    await app.waitForTimeout(60);
  }
}

async function chooseRoute(app: Page, ...ends: [label: string, text: string, station: string][]): Promise<void> {
  for (const [label, text, station] of ends) {
    const finder = app.locator('page-station-finder:not(.ion-page-hidden)').last();
    const box = finder.getByRole('textbox', { name: label, exact: true });
    await expect(box).toBeFocused();
    await box.fill(text);
    await finder.getByRole('button', { name: station }).first().click();
  }
  await expect(app.locator('page-station-finder')).toHaveCount(0);
}

test('a guest searches a journey there and back, and finds it again among the latest', async ({ app, simulator }) => {
  await app.getByRole('button', { name: 'Search trains' }).click();
  await button(app, 'Trains Search').click();
  await app.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(button(app, /^From/)).toBeFocused();
  await expect(form(app).getByRole('alert')).toHaveText('Choose a departure station');
  await expectAccessible(app);

  await button(app, /^From/).click();
  await chooseRoute(app, ['From', 'roma te', 'Roma Termini'], ['To', 'milano c', 'Milano Centrale']);
  await expectAccessible(app);

  await button(app, /^Backward/).click();
  await app.getByRole('button', { name: 'Done' }).click();
  await expect(button(app, /^Remove Backward/)).toBeVisible();
  await expect(app.locator('ion-modal, .tap-shield')).toHaveCount(0);
  // The window rises under the finger: a second tap must not take the adult away.
  await tapTwice(app, button(app, /^Add.*Other passengers/));
  await app.getByRole('button', { name: 'Done' }).click();
  await button(app, 'Add Adult').click();
  simulator.log.clear();
  await button(app, 'Trains Search').dblclick();
  await expect(form(app)).toHaveCount(0);
  await app.getByRole('button', { name: 'Back', exact: true }).click();
  // The results ask for the prices of other days, but in the same session.
  expect(simulator.log.of('ClearSession')).toHaveLength(1);
  expect(simulator.log.of('GetAvailableTrains')[0].body).toMatchObject({
    GetAvailableTrains: { DepartureStation: 'RMT', ArrivalStation: 'MC_', AdultNumber: 2, RoundTrip: true },
  });

  await button(app, 'Swap departure and arrival').click();
  await button(app, 'Latest Searches').click();
  await app.locator('ion-modal').getByRole('button', { name: 'Roma Termini' }).click();
  await expect(button(app, /^From/)).toContainText('Roma Termini');
  await expect(form(app).getByRole('group', { name: 'Adults' })).toContainText('2 Adults');
});

test.describe('in Italian, with the phone in Tokyo', () => {
  test.use({ locale: 'it-IT', timezoneId: 'Asia/Tokyo' });

  test('partners sell their routes on their own site', async ({ app, simulator }) => {
    await app.locator('page-home').getByRole('button', { name: /^Da/ }).click();
    await chooseRoute(app, ['Da', 'siena', 'Siena'], ['A', 'milano c', 'Milano Centrale']);
    const code = form(app).getByRole('textbox', { name: 'Codice promo' });
    await code.press('Enter');
    const site = app.locator('.browser-window').frameLocator('iframe');
    await expect(site.getByRole('heading', { name: 'Viaggi con i nostri partner' })).toBeVisible();
    expect(simulator.log.of('/site/it/whitelabel-app')).toMatchObject([{ query: { 'dep-stat': 'SNA' } }]);
    expect(simulator.log.of('GetAvailableTrains')).toEqual([]);
    // What shows a finger's breadth of itself behind the window is out of reach.
    await expectAccessible(app, '.browser-window');

    await site.getByRole('link', { name: 'Continua' }).click();
    await expect(site.getByRole('heading', { name: 'Treni dei nostri partner' })).toBeVisible();
    await site.getByRole('link', { name: 'Continua' }).click();
    await expect(app.locator('.browser-window')).toHaveCount(0);
  });
});
