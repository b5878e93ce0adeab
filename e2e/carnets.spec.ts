import type { Page } from '@playwright/test';
import { expect, expectAccessible, logIn, test } from './fixtures';
import { shown } from './purchase-walk';

async function searchAndBook(app: Page): Promise<void> {
  await shown(app, 'page-home').getByRole('button', { name: 'Other' }).click();
  const menu = app.getByRole('navigation', { name: 'Main menu' });
  await menu.getByRole('button', { name: 'Travel Pack', exact: true }).click();
  await menu.getByRole('button', { name: 'Search and book' }).click();
}

test('a guest finds a pack by its code and books a journey with it', async ({ app }) => {
  await searchAndBook(app);
  const finder = shown(app, 'page-asset-finder');
  await finder.getByRole('button', { name: 'Search', exact: true }).click();
  await expect(finder.getByLabel('Travel Pack Code')).toBeFocused();
  await expectAccessible(app);

  await finder.getByLabel('Travel Pack Code').fill('CRN2200001');
  await finder.getByLabel('E-mail').fill(' luca.moretti@example.com ');
  await finder.getByLabel('E-mail').press('Enter');
  const carnets = shown(app, 'page-my-carnet');
  await expect(carnets.locator('carnet-card')).toContainText(/Available coupons:\s*9\/10/);
  await expectAccessible(app);

  await carnets.getByRole('button', { name: 'Book ticket' }).click();
  await expect(shown(app, 'page-search')).toContainText(/Roma.*Milano/s);
  await shown(app, 'page-search').getByRole('button', { name: 'Back', exact: true }).click();
  await expect(carnets.locator('carnet-card')).toBeVisible();
});

test('a customer has the packs on Home, and sees which tickets they have paid', async ({ app }) => {
  await logIn(app, 'luca.moretti');
  await app
    .locator('carnet-slides')
    .getByRole('button', { name: /Travel Pack.*Roma.*9\/10/ })
    .first()
    .click();
  await expect(shown(app, 'page-search')).toContainText(/Roma.*Milano/s);
  await shown(app, 'page-search').getByRole('button', { name: 'Back', exact: true }).click();

  await searchAndBook(app);
  const carnets = shown(app, 'page-my-carnet');
  await carnets.getByRole('button', { name: 'Purchased tickets' }).click();
  await expect(shown(app, 'page-my-ticket')).toContainText('PACK22');
});
