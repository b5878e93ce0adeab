import type { Locator, Page } from '@playwright/test';
import { boot, expect, expectAccessible, test } from './fixtures';

const finder = (app: Page): Locator => app.locator('page-station-finder:not(.ion-page-hidden)').last();
const names = (app: Page): Locator => finder(app).locator('station-list .tv-row span');

async function search(app: Page, label: string, text: string): Promise<void> {
  const box = finder(app).getByRole('textbox', { name: label });
  await expect(box).toBeFocused();
  await box.fill(text);
}

test('a traveller finds both ends of a route, and a favourite at the next start', async ({ app }) => {
  await app.getByRole('button', { name: /^From/ }).click();
  await search(app, 'From', 'rom');
  await expect(names(app)).toHaveText(['Roma Termini', 'Roma Tiburtina', 'Rome (all stations)']);
  await expectAccessible(app);

  await finder(app).getByRole('button', { name: 'More options: Roma Tiburtina' }).click();
  await app.getByRole('button', { name: 'Save as Home' }).click();
  await expect(finder(app).getByRole('button', { name: 'Remove Home: Roma Tiburtina' })).toBeVisible();
  await names(app).getByText('Roma Termini').click();

  await expect(finder(app).getByText('From: Roma Termini')).toBeVisible();
  await search(app, 'To', 'ancona');
  const noConnection = finder(app).getByRole('heading', { name: 'No connection from Roma Termini to “ancona”' });
  await expect(noConnection).toBeVisible();
  await expectAccessible(app);
  await search(app, 'To', 'torino');
  await names(app).getByText('Torino Porta Susa').click();
  await expect(app.locator('page-station-finder')).toHaveCount(0);
  await expect(app.locator('page-search').getByRole('button', { name: /^From/ })).toContainText('Roma Termini');
  await expect(app.locator('page-search').getByRole('button', { name: /^To/ })).toContainText('Torino Porta Susa');

  await boot(app);
  await app.getByRole('button', { name: /^From/ }).click();
  await expect(names(app)).toHaveText(['Roma Tiburtina']);
  await finder(app).getByRole('button', { name: 'More options: Roma Tiburtina' }).click();
  await app.getByRole('button', { name: 'Remove Home' }).click();
  await expect(names(app)).toHaveCount(0);
  await expect(finder(app).getByRole('heading', { level: 1 })).toBeFocused();
});

test('a page whose code is slow to come shows that it is on its way', async ({ app }) => {
  let release!: () => void;
  const released = new Promise<void>((resolve) => (release = resolve));
  await app.route('**/*.js', async (route) => {
    await released;
    await route.continue();
  });
  await app.getByRole('button', { name: /^From/ }).click();
  const progress = app.getByRole('progressbar', { name: 'Loading' });
  await expect(progress).toHaveCSS('opacity', '1');
  release();
  await expect(finder(app)).toBeVisible();
  await expect(progress).toHaveCount(0);
});

test.describe('in Italian', () => {
  test.use({ locale: 'it-IT', geolocation: { latitude: 44.5, longitude: 11.34 }, permissions: ['geolocation'] });

  test('the nearest station is one tap away, and the way back is open', async ({ app }) => {
    await app.getByRole('button', { name: /^Da/ }).click();
    await finder(app).getByRole('button', { name: 'Stazione più vicina' }).first().click();
    await expect(finder(app).getByText('Da: Bologna Centrale')).toBeVisible();
    await finder(app).getByRole('button', { name: 'Indietro' }).click();
    await expect(finder(app).getByRole('textbox', { name: 'Da' })).toBeVisible();
    await finder(app).getByRole('button', { name: 'Torna alla Home' }).click();
    await expect(app.locator('page-home')).toBeVisible();
  });
});
