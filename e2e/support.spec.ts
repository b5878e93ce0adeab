import { expect, expectAccessible, test } from './fixtures';

test('a question is searched for and found, also after a search that failed', async ({ app, simulator }) => {
  await app.locator('page-home').getByRole('button', { name: 'Other', exact: true }).click();
  await app.getByRole('button', { name: 'Support', exact: true }).click();
  const support = app.locator('page-support');
  await expect(support.getByRole('heading', { name: 'We are here for you' })).toBeVisible();
  await expect(app.locator('page-home')).toBeHidden();
  await expectAccessible(app);

  const keyword = support.getByRole('searchbox');
  simulator.faults.add({ at: '/', where: { searchterm: 'lounge' }, answer: { status: 500 } });
  await keyword.fill('lounge');
  await keyword.press('Enter');
  await expect(support.getByRole('alert')).toHaveText('The search did not work. Please try again.');
  simulator.faults.clear();
  await keyword.press('Enter');
  await expect(support.getByText('Results for “lounge”')).toBeVisible();
  await support.getByRole('button', { name: 'Show all (6)' }).click();
  await support.getByRole('button', { name: 'Where are the Tirvo Lounges?' }).click();
  await expectAccessible(app);

  await support.getByRole('button', { name: 'Tickets', exact: true }).click();
  const faq = app.locator('faq');
  await faq.getByRole('button', { name: 'May I travel with my dog?' }).click();
  await expect(faq.getByText('add it to the passengers')).toBeVisible();
  await expect(support).toBeHidden();
  await expectAccessible(app);
});
