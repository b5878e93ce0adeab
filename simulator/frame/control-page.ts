import type { Account } from './account';
import type { Fault } from './faults';
import { htmlPage } from './html';
import type { Mail } from './outbox';
import type { Call } from './request-log';
import { mask } from './request-log';
import { escapeMarkup } from './xml';

const json = (value: unknown) => escapeMarkup(JSON.stringify(value));

const table = (heads: readonly string[], rows: readonly string[]) =>
  `<table><thead><tr>${heads.map((head) => `<th scope="col">${head}</th>`).join('')}</tr></thead><tbody>${rows.join('')}</tbody></table>`;

function callRow({ time, method, name, query, body, status, code, milliseconds }: Call): string {
  const sent = mask(method === 'GET' ? query : body);
  const outcome = status === undefined ? 'no answer' : `${status}${code === undefined ? '' : ` · ${code}`}`;
  const isBad = status === undefined || status >= 400;
  return `<tr><td>${time.toISOString().slice(11, 23)}</td><td>${escapeMarkup(name)}</td>
    <td${isBad ? ' class="bad"' : ''}>${outcome}</td><td>${milliseconds ?? ''}</td>
    <td><details><summary>${method}</summary><pre>${escapeMarkup(JSON.stringify(sent, null, 2))}</pre></details></td></tr>`;
}

export type AccountView = Pick<Account, 'username' | 'password' | 'description'>;

const accountRow = ({ username, password, description }: AccountView) =>
  `<tr><td><code>${escapeMarkup(username)}</code></td><td><code>${escapeMarkup(password)}</code></td><td>${escapeMarkup(description)}</td></tr>`;

const mailRow = ({ to, subject, link }: Mail) =>
  `<tr><td>${escapeMarkup(to)}</td><td>${escapeMarkup(subject)}</td><td><button data-link="${escapeMarkup(link)}">Open in the app</button></td></tr>`;

const button = (label: string, method: string, path: string, body?: unknown) =>
  `<button data-method="${method}" data-path="${path}" data-body="${json(body ?? null)}">${escapeMarkup(label)}</button>`;

/** Pages can also fail or be slow, each by itself. */
function contentRow([name, isOn]: readonly [string, boolean], isPage: boolean): string {
  const breakIt = (label: string, how: Omit<Fault, 'at'>) =>
    button(label, 'POST', 'faults', { at: '/', where: { pagename: name }, ...how });
  const faults = isPage
    ? breakIt('Let it fail', { answer: { status: 500 } }) + breakIt('Let it take 5 seconds', { delayMs: 5000 })
    : '';
  const change = button(isOn ? 'Take away' : 'Publish', 'POST', 'content', { [name]: !isOn });
  return `<tr><td><code>${escapeMarkup(name)}</code></td><td>${isOn ? 'published' : 'missing'}</td><td>${change}${faults}</td></tr>`;
}

/** "releaseOutdated" as "Release outdated". */
const inWords = (name: string) =>
  name.charAt(0).toUpperCase() + name.slice(1).replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`);

const SCRIPT = `<script>
  addEventListener('click', async ({ target }) => {
    const { method, path, body, link } = target.dataset ?? {};
    if (link) location.href = '/?link=' + encodeURIComponent(location.origin + link);
    if (!method) return;
    await fetch('/_simulator/' + path, { method, body: method === 'POST' ? body : undefined });
    location.reload();
  });
</script>`;

export interface ControlView {
  readonly calls: readonly Call[];
  readonly accounts: readonly AccountView[];
  readonly faults: readonly Fault[];
  readonly scenarios: readonly string[];
  /** What the web site holds, each with whether it is there. */
  readonly content: Readonly<Record<string, boolean>>;
  /** Those of them that are pages. */
  readonly pages: readonly string[];
  /** Newest first. */
  readonly mails: readonly Mail[];
}

/** What happens at the simulated operator, for people. */
export function controlPage({ calls, accounts, faults, scenarios, content, pages, mails }: ControlView): string {
  const active = faults.map((fault) => `<li><code>${json(fault)}</code></li>`).join('');
  return htmlPage(
    'Simulated operator',
    `<h2>Faults</h2>${active ? `<ul>${active}</ul>` : '<p>None: every call is answered.</p>'}
    ${scenarios.map((scenario) => button(inWords(scenario), 'POST', 'faults', { scenario })).join('')}
    ${button('Clear all faults', 'DELETE', 'faults')}${button('Start afresh', 'POST', 'reset')}
    <h2>Mails</h2>${table(['To', 'Subject', 'Link'], mails.map(mailRow))}
    <h2>Accounts</h2>${table(['User name', 'Password', 'Who'], accounts.map(accountRow))}
    <h2>Content of the web site</h2>
    ${table(
      ['Name', 'Now', 'Change'],
      Object.entries(content).map((entry) => contentRow(entry, pages.includes(entry[0]))),
    )}
    <h2>Requests, newest first</h2>
    ${table(['Time (UTC)', 'Operation', 'Answer', 'ms', 'Sent'], calls.map(callRow).reverse())}${SCRIPT}`,
  );
}
