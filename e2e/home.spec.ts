import type { Page } from '@playwright/test';
import { expect, expectAccessible, test } from './fixtures';

const button = (app: Page, name: string | RegExp) => app.locator('page-home').getByRole('button', { name });

test('a traveller in a hurry is one tap from the search', async ({ app }) => {
  await expectAccessible(app);
  await button(app, 'Search trains').click();
  await expect(app.locator('page-home')).toBeHidden();

  await app.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  await expect(app.locator('page-home')).toBeVisible();
  await button(app, /^To/).click();
  await expect(app.getByRole('textbox', { name: 'From' })).toBeVisible();
});

test('the shortcuts follow the login', async ({ app, simulator }) => {
  await expect(button(app, 'Find ticket')).toBeVisible();
  await expect(button(app, 'My tickets')).toBeHidden();

  const { username, password } = simulator.accounts[1];
  await button(app, 'Log in').click();
  await app.getByRole('textbox', { name: 'Username' }).fill(username);
  await app.getByLabel('Password', { exact: true }).fill(password);
  await app.keyboard.press('Enter');

  await expect(button(app, 'My tickets').last()).toBeVisible();
  await expect(button(app, 'Find ticket')).toHaveCount(0);
  await expect(button(app, 'Your profile')).toHaveCount(1);
  await expect(button(app, /Tirvo Star Points/)).toBeVisible();
  await expectAccessible(app);
});

test('what the operator has to tell everybody stands over the search', async ({ page, simulator }) => {
  simulator.content['massive-communication-banner'] = true;
  await page.goto('./');
  await expect(page.getByText('Possible delays between Bologna and Florence')).toBeVisible();
  await expectAccessible(page);
});
