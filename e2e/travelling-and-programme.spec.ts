import type { Page } from '@playwright/test';
import { expect, expectAccessible, logIn, test } from './fixtures';

const open = async (app: Page, entry: string, page: string) => {
  await app.locator('page-home').getByRole('button', { name: 'Other', exact: true }).click();
  await app.getByRole('button', { name: entry, exact: true }).click();
  await expect(app.locator(page)).toBeVisible();
  await expect(app.locator('page-home')).toBeHidden();
  return app.locator(page);
};
const goHome = async (app: Page, page: string) => {
  await app.locator(page).getByRole('button', { name: 'Back' }).click();
  await expect(app.locator('page-home')).toBeVisible();
};

test('a traveller reads what it is like on board, and looks for a train', async ({ app }) => {
  const travelling = await open(app, 'Travel with Tirvo', 'page-travelling-tirvo');
  await expect(travelling.getByRole('heading', { name: 'Welcome onboard Tirvo' })).toBeVisible();
  await travelling.getByRole('button', { name: 'How much luggage can I take?' }).click();
  await expect(travelling.getByRole('button', { name: 'Sizes and rules' })).toBeVisible();
  await expectAccessible(app);

  await travelling.getByRole('button', { name: 'Quillor' }).click();
  const detail = app.locator('page-editorial-content-detail');
  await expect(detail.getByRole('heading', { level: 1 })).toHaveText('Quillor');
  await expect(travelling).toBeHidden();
  await expectAccessible(app);
  await detail.getByRole('button', { name: 'Back' }).click();
  // as it was left
  await expect(travelling.getByRole('button', { name: 'Sizes and rules' })).toBeVisible();

  await travelling.getByRole('button', { name: 'Quillor' }).click();
  await detail.getByRole('button', { name: 'Find a train' }).click();
  await expect(app.locator('page-search')).toBeVisible();
});

test('a guest is asked to join the programme, a member is not', async ({ app }) => {
  const signUp = { name: 'Sign up', exact: true };
  const programme = await open(app, 'Loyalty Programme', 'page-fidelity-program');
  await expect(programme.getByRole('button', signUp)).toBeVisible();
  await expectAccessible(app);
  await programme.getByRole('button', { name: 'See the benefits' }).click();
  await expect(app.locator('page-amex').getByRole('button', { name: 'Apply for the card' })).toBeVisible();
  await expect(programme).toBeHidden();
  await expectAccessible(app);
  await app.locator('page-amex').getByRole('button', { name: 'Back' }).click();
  await goHome(app, 'page-fidelity-program');

  await logIn(app, 'elena.conti');
  await open(app, 'Loyalty Programme', 'page-fidelity-program');
  await expect(programme.getByRole('button', { name: 'How to earn points' })).toBeVisible();
  await expect(programme.getByRole('button', signUp)).toHaveCount(0);
});

test('the portal that is out of reach says so, and leads home', async ({ app, simulator }) => {
  simulator.faults.add({ at: '/', where: { pagename: 'tirvo-live' }, answer: { status: 500 } });
  const portal = await open(app, 'Tirvo Live', 'page-tirvo-live');
  await expect(portal.getByText('The page Tirvo Live')).toBeVisible();
  await expectAccessible(app);
  await portal.getByRole('button', { name: 'Back to Home' }).click();
  await expect(app.locator('page-home')).toBeVisible();
});
