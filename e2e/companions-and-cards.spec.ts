import type { Page } from '@playwright/test';
import { boot, expect, expectAccessible, logIn, test } from './fixtures';

/** From Home, as a customer, to what the row of the profile leads to. */
async function openFromProfile(app: Page, row: RegExp, page: string) {
  await app.locator('page-home login-notifier button').click();
  await app.locator('page-profile').getByRole('button', { name: row }).click();
  await expect(app.locator(page)).toBeVisible();
  await expect(app.locator('ion-loading')).toHaveCount(0);
  return app.locator(page);
}

test.beforeEach(({ app }) => logIn(app, 'giulia.bianchi'));

test('an adult companion without an e-mail address stays an adult', async ({ app }) => {
  const book = await openFromProfile(app, /^My Companions/, 'page-profile-addressBook');
  await expectAccessible(app);
  await book.getByRole('button', { name: 'Add passenger' }).click();
  const editor = app.locator('profile-address-book-form');
  await editor.getByLabel('First Name').fill('Ada');
  await editor.getByLabel('Last Name').fill('Rossi');
  await expectAccessible(app);
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(editor).toHaveCount(0);

  await boot(app);
  await openFromProfile(app, /^My Companions/, 'page-profile-addressBook');
  await expect(book.getByRole('listitem')).toHaveCount(4);
  await book.getByRole('button', { name: 'Ada Rossi', exact: true }).click();
  await expect(editor.getByLabel('First Name')).toHaveValue('Ada');
  await expect(editor.getByLabel('E-mail')).toBeVisible();
});

test('a card is kept by the operator alone, and the preferred method by the phone', async ({ app }) => {
  const settings = await openFromProfile(app, /^Payment settings/, 'page-settings-payment');
  await settings.getByRole('switch', { name: 'PayPal' }).check();
  for (const digits of ['1111', '4444'])
    await settings.getByRole('button', { name: `Remove: ************${digits}` }).click();
  await settings.getByRole('button', { name: 'Add a credit card' }).click();

  const window = app.locator('save-fop');
  await window.getByLabel('First Name and Last Name').fill('Giulia Bianchi');
  await window.getByLabel('Credit Card Number').fill('4000 0000 0000 0002');
  await window.getByLabel('Month').selectOption('12');
  await window.getByLabel('Year').selectOption({ index: 3 });
  await expectAccessible(app);
  await window.getByRole('button', { name: 'Save' }).click();
  await expect(settings).toContainText('************0002');
  await expectAccessible(app);

  await boot(app);
  await openFromProfile(app, /^Payment settings/, 'page-settings-payment');
  await expect(settings).toContainText('************0002');
  await expect(settings.getByRole('switch', { name: 'PayPal' })).toBeChecked();
  await expect(settings.getByRole('switch', { name: 'Credit card' })).not.toBeChecked();
});
