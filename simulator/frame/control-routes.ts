import { Hono } from 'hono';
import type { Account } from './account';
import { controlPage } from './control-page';
import type { Fault, Faults } from './faults';
import type { Mail } from './outbox';
import type { RequestLog } from './request-log';
import { mask } from './request-log';

/** What can be watched and switched from outside. */
export interface Controls {
  readonly log: RequestLog;
  readonly faults: Faults;
  readonly accounts: readonly Account[];
  readonly scenarios: Readonly<Record<string, readonly Fault[]>>;
  readonly monitoring: readonly unknown[];
  /** What the content server holds, each entry a switch. */
  readonly content: Record<string, boolean>;
  /** Those of them that are pages. */
  readonly pages: readonly string[];
  /** What was mailed to customers, oldest first. */
  readonly mails: readonly Mail[];
  readonly upgradeMails: readonly Mail[];
  endSessions(): void;
  reset(): void;
}

type FaultOrScenario = Fault | { readonly scenario: string };

/** The same switches over HTTP, for people and for tests in a browser. Every change answers with what holds now. */
export function controlRoutes(controls: Controls): Hono {
  const { log, faults } = controls;
  const customers = () =>
    controls.accounts
      .filter(({ agent }) => agent)
      .map(({ username, password, description }) => ({ username, password, description }));

  const addFault = (wanted: FaultOrScenario) => {
    if (!('scenario' in wanted)) return faults.add(wanted);
    const scenario = controls.scenarios[wanted.scenario];
    if (!scenario) throw new Error(`No such scenario: ${wanted.scenario}`);
    faults.add(...scenario);
  };

  const switchContent = (switches: Record<string, boolean>) => {
    const unknown = Object.keys(switches).filter((name) => !(name in controls.content));
    if (unknown.length > 0) throw new Error(`No such content: ${unknown.join(', ')}`);
    Object.assign(controls.content, switches);
  };

  return new Hono()
    .get('/', (c) =>
      c.html(
        controlPage({
          calls: log.calls,
          accounts: customers(),
          faults: faults.list,
          scenarios: Object.keys(controls.scenarios),
          content: controls.content,
          pages: controls.pages,
          mails: [...controls.mails.toReversed(), ...controls.upgradeMails],
        }),
      ),
    )
    .get('/mails', (c) => c.json(controls.mails))
    .get('/accounts', (c) => c.json(customers()))
    .get('/log', (c) => c.json(log.calls.map((call) => ({ ...call, body: mask(call.body) }))))
    .delete('/log', (c) => {
      log.clear();
      return c.json([]);
    })
    .get('/monitoring', (c) => c.json(controls.monitoring))
    .get('/faults', (c) => c.json(faults.list))
    .post('/faults', async (c) => {
      addFault(await c.req.json<FaultOrScenario>());
      return c.json(faults.list);
    })
    .delete('/faults', (c) => {
      faults.clear(c.req.query('at'));
      return c.json(faults.list);
    })
    .get('/content', (c) => c.json(controls.content))
    .post('/content', async (c) => {
      switchContent(await c.req.json<Record<string, boolean>>());
      return c.json(controls.content);
    })
    .delete('/sessions', (c) => {
      controls.endSessions();
      return c.json({});
    })
    .post('/reset', (c) => {
      controls.reset();
      return c.json({});
    })
    .onError((error, c) => c.text(error.message, 400));
}
