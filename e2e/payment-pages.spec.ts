import type { Locator, Page } from '@playwright/test';
import type { ManagePaymentBody } from '../src/models/api/booking-messages';
import { expect, expectAccessible, test } from './fixtures';
import { comeToPayment, shown } from './purchase-walk';

const TRAIN = 1;

/** The issuer's or PayPal's page over the app. */
const visit = (app: Page) => app.getByRole('dialog', { name: /^(Your bank|PayPal|Tirvo.*)$/ });

async function press(app: Page, button: string): Promise<void> {
  // It takes no second tap of what has opened it.
  await expect(visit(app)).toHaveCSS('pointer-events', 'auto');
  await visit(app).locator('iframe').contentFrame().getByRole('button', { name: button }).click();
}

async function openPanel(app: Page, name: string): Promise<Locator> {
  const page = shown(app, 'page-booking-payment');
  await page.getByRole('button', { name, exact: true }).click();
  const panel = page.getByRole('region', { name, exact: true });
  await expect(panel.getByRole('button', { name: 'Pay now' })).toBeInViewport({ ratio: 1 });
  return panel;
}

async function confirmAlert(app: Page, text: string): Promise<void> {
  const alert = app.getByRole('alertdialog');
  await expect(alert).toContainText(text);
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(alert).toHaveCount(0);
}

test('the card’s issuer asks for consent, and learns nothing of the app', async ({ app, simulator }) => {
  await comeToPayment(app, TRAIN);
  const panel = await openPanel(app, 'Credit card');
  const field = (name: string) => panel.getByRole('textbox', { name: new RegExp(`^${name}`) });
  await field('First Name').fill('Giulia Bianchi');
  await field('Credit Card Number').fill('4111 1111 1111 1111');
  await panel.getByRole('combobox').first().selectOption('12');
  await panel.getByRole('combobox').last().selectOption({ index: 3 });
  await field('CVV').fill('012');
  await panel.getByRole('checkbox').check();
  const pay = () => panel.getByRole('button', { name: 'Pay now' }).click();

  const curious = `<title>Your bank</title><script>
    const look = (read) => { try { return read(); } catch { return 'nothing'; } };
    document.write('<output>' + look(() => parent.document.title) + ', ' + look(() => localStorage.length) + '</output>');
  </script>`;
  await app.route(
    '**/ManagePayment',
    async (route) => {
      const response = await route.fetch();
      const json = (await response.json()) as { Payment: { ThreeDSecureAuthRes: object } };
      Object.assign(json.Payment.ThreeDSecureAuthRes, { ValidationTDSPaReq: curious });
      await route.fulfill({ response, json });
    },
    { times: 1 },
  );
  await pay();
  await expect(app.locator('iframe').contentFrame().getByRole('status')).toHaveText('nothing, nothing');
  await app.getByRole('button', { name: 'Close' }).click();
  await confirmAlert(app, 'interrupted');
  expect(simulator.log.of('CancelInProcessPayment')).toHaveLength(1);

  await pay();
  await expect(visit(app).getByRole('heading', { name: 'Your bank' })).toBeVisible();
  await expectAccessible(app);
  await press(app, 'Refuse');
  await confirmAlert(app, 'Payment hasn’t been successful');

  await pay();
  await press(app, 'Confirm');
  await expect(app.locator('page-booking-payment')).toHaveCount(0);
  const { Payment } = simulator.log.of('ManagePayment').at(0)?.body as ManagePaymentBody;
  expect(Payment.PaymentFields).toContainEqual({ FieldName: 'CC::VerificationCode', FieldValue: '012' });
  expect(simulator.log.of('FinalizeBooking')).toHaveLength(1);
});

test('PayPal pays by its pages once its agreement is gone', async ({ app, simulator }) => {
  const { username, password, agent } = simulator.accounts[1];
  agent!.BillingAgreementID = 'B-GONE';
  await app.getByRole('button', { name: 'Log in' }).click();
  await app.getByRole('textbox', { name: 'Username' }).fill(username);
  await app.getByLabel('Password', { exact: true }).fill(password);
  await app.keyboard.press('Enter');
  await expect(app.getByRole('button', { name: /Tirvo Star Points/ }).last()).toBeVisible();
  await comeToPayment(app, TRAIN, true);
  agent!.BillingAgreementID = null;

  const panel = await openPanel(app, 'PayPal');
  await expect(panel.getByRole('checkbox')).toHaveCount(1);
  await panel.getByRole('checkbox').check();
  const pay = () => panel.getByRole('button', { name: 'Pay now' }).click();
  await pay();
  await confirmAlert(app, 'Payment hasn’t been successful');
  await expect(panel.getByRole('checkbox', { name: /^Connect PayPal/ })).not.toBeChecked();

  await pay();
  await visit(app).getByRole('button', { name: 'Close' }).click();
  await expect(visit(app)).toHaveCount(0);
  await pay();
  await press(app, 'Refuse');
  await confirmAlert(app, 'interrupted');
  await pay();
  await press(app, 'Confirm');
  await expect(app.locator('page-booking-payment')).toHaveCount(0);
  expect(simulator.log.of('ExternalPaymentFinalizeBooking').map(({ code }) => code)).toEqual([1088, undefined]);
});
