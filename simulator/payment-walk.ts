import type { AcsResponse } from '../src/models/api/booking-messages';
import type { Simulator } from './simulator';

/** Goes through the pages of card issuers and PayPal as a traveller would, for tests without a browser. */

export type Decision = 'Confirm' | 'Refuse';

/** Sends the form with this button; a form without one sends itself. */
function press(simulator: Simulator, page: string, label: Decision | null): Promise<Response> {
  const forms = [...page.matchAll(/<form method="post" action="([^"]+)">(.*?)<\/form>/gs)];
  const form = forms.find(([, , content]) => (label ? content.includes(`<button>${label}`) : true));
  if (!form) throw new Error(`The page has no form to ${label ?? 'send'}: ${page}`);
  const [, action, content] = form;
  const fields = [...content.matchAll(/name="([^"]+)" value="([^"]*)"/g)].map(([, name, value]) => [name, value]);
  const address = new URL(action, globalThis.location?.origin ?? 'http://localhost');
  return simulator.fetch(address, { method: 'POST', body: new URLSearchParams(fields) });
}

/** From the page that ManagePayment gives to the issuer's answer. */
export async function answerCardIssuer(simulator: Simulator, page: string, decision: Decision): Promise<AcsResponse> {
  const question = await (await press(simulator, page, null)).text();
  const termPage = await (await press(simulator, question, decision)).text();
  const [, answer = '{}'] = /tirvo_3ds = (\{.*?\})/.exec(termPage) ?? [];
  const { pares_a, pares_b, md_a, md_b } = JSON.parse(answer) as Record<string, string>;
  return { PaRes: atob(pares_a + pares_b), MD: atob(md_a + md_b) };
}

/** From the checkout's address to the one that leads back to the app. */
export async function answerPayPal(simulator: Simulator, checkoutUrl: string, decision: Decision): Promise<string> {
  const checkout = await (await simulator.fetch(checkoutUrl)).text();
  return (await press(simulator, checkout, decision)).headers.get('location') ?? '';
}
