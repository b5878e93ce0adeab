/*
 * Serves the web pages a traveller passes through while paying: the card issuer's question,
 * PayPal's question, and the pages that lead back to the app. Each question page looks up an open
 * challenge or transaction in the operator's state by the key in the request, and answers 410 if
 * there is none. The traveller's choice travels on in hidden form fields: the issuer's answer goes
 * to the return page, while PayPal's is noted on the stored transaction before the redirect.
 */
import type { Context as Request } from 'hono';
import { Hono } from 'hono';
import { AppGlobals } from '../../../../src/config/app-globals';
import { ENV } from '../../../../src/config/env';
import { htmlPage } from '../../../frame/html';
import type { Operator } from '../../../frame/operator';
import { escapeMarkup } from '../../../frame/xml';
import { challenges, ISSUER_PATH } from './card-issuer';
import { PAYPAL_PATH, payPalTransactions } from './paypal';

/** The pages of others through which a payment leads: the card's issuer and PayPal, and the way back to the app. */

const euro = (cents: number) => `€ ${(cents / 100).toFixed(2)}`;

/**
 * Escapes the action and the values but not the label and the field names, so those two must be
 * fixed text.
 */
const form = (label: string, action: string, fields: Readonly<Record<string, string>>) =>
  `<form method="post" action="${escapeMarkup(action)}">${Object.entries(fields)
    .map(([name, value]) => `<input type="hidden" name="${name}" value="${escapeMarkup(value)}">`)
    .join('')}<button>${label}</button></form>`;

const gone = (c: Request) => c.html(htmlPage('Expired', '<p>This payment is no longer open.</p>'), 410);

const pathOf = (address: string) => new URL(address).pathname;

/**
 * Uploaded files become empty strings, so callers deal with text only. A field that wasn't sent is
 * missing, hence the defaults where the result is taken apart.
 */
async function readForm(c: Request): Promise<Record<string, string>> {
  const fields = await c.req.parseBody();
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, typeof value === 'string' ? value : '']),
  );
}

/** In two halves of Base64, as the app reads them from the page's document. */
function inHalves(name: string, text: string): Record<string, string> {
  // "abcd" becomes "YWJjZA==", cut into "YWJj" and "ZA==". btoa throws on characters beyond
  // Latin-1.
  const encoded = btoa(text);
  const middle = Math.ceil(encoded.length / 2);
  return { [`${name}_a`]: encoded.slice(0, middle), [`${name}_b`]: encoded.slice(middle) };
}

export function paymentPages(operator: Operator): Hono {
  const routes = new Hono();

  routes.post(ISSUER_PATH, async (c) => {
    const { MD = '' } = await readForm(c);
    const question = operator.state.of(challenges).get(MD);
    if (!question) return gone(c);
    // Both buttons post to the same address; only PaRes tells whether the traveller confirmed or
    // refused.
    const { termUrl, card, amount, accepted, refused } = question;
    return c.html(
      htmlPage(
        'Your bank',
        `<p>Pay ${euro(amount)} with the card ending in ${card.slice(-4)}?</p>
        ${form('Confirm', termUrl, { MD, PaRes: accepted })}${form('Refuse', termUrl, { MD, PaRes: refused })}`,
      ),
    );
  });

  // Several return addresses may differ only in their host, so the set keeps one route for each
  // path.
  for (const address of new Set(ENV.api.THREEDS_TERM_URL.response.map(pathOf))) {
    routes.post(address, async (c) => {
      const { MD = '', PaRes = '' } = await readForm(c);
      // Base64 contains no angle brackets, so these values can't end the script element they are
      // written into.
      const answer = JSON.stringify({ ...inHalves('pares', PaRes), ...inHalves('md', MD) });
      return c.html(htmlPage('Thank you', `<script>document.tirvo_3ds = ${answer};</script>`));
    });
  }

  routes.get(PAYPAL_PATH, (c) => {
    const token = c.req.query('token') ?? '';
    const transaction = operator.state.of(payPalTransactions).get(token);
    if (!transaction) return gone(c);
    return c.html(
      htmlPage(
        'PayPal',
        `<p>Pay ${euro(transaction.amount)} to Tirvo Rail?</p>
        ${form('Confirm', PAYPAL_PATH, { token, agrees: 'yes' })}${form('Refuse', PAYPAL_PATH, { token, agrees: '' })}`,
      ),
    );
  });

  routes.post(PAYPAL_PATH, async (c) => {
    const { token = '', agrees } = await readForm(c);
    const transaction = operator.state.of(payPalTransactions).get(token);
    if (!transaction) return gone(c);
    transaction.isApproved = agrees === 'yes';
    const { successUrl, failUrl, payerId } = transaction;
    // Refuse sends an empty string, which counts as false and leads to failUrl. Status 303 makes
    // the browser follow with GET, the method that the return pages answer to.
    return c.redirect(agrees ? `${successUrl}?token=${token}&PayerID=${payerId}` : `${failUrl}?token=${token}`, 303);
  });

  for (const address of [AppGlobals.URL.PAYPAL_SUCCESS_URL, AppGlobals.URL.PAYPAL_FAIL_URL])
    routes.get(pathOf(address), (c) => c.html(htmlPage('PayPal', '<p>Back to the app.</p>')));
  return routes;
}
