import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';
import type { LoyaltyBenefitsContent } from '~/models/api/content-server-messages';
import type { GetLoyaltyPointsAnswer, LoyaltyTransactionFilter } from '~/models/api/customer-messages';
import type { LoginAnswer } from '~/models/api/session-messages';
import { LoyaltyLevel } from '~/models/loyalty/loyalty-level';
import { LoyaltyTransactionType } from '~/models/loyalty/loyalty-transaction-type';
import { Operator } from './frame/operator';
import { Slot } from './frame/state';
import type { Simulator } from './simulator';
import { createSimulator } from './simulator';

const ANONYMOUS = ENV.credentials.anonymous;
const GIULIA = { username: 'giulia.bianchi@example.com', password: 'Simulated-1!' };

let simulator: Simulator;
beforeEach(() => (simulator = createSimulator()));

async function call<Answer>(path: string, body: object): Promise<Answer> {
  const response = await simulator.fetch(ENV.api.BASE_URL + path, { method: 'POST', body: JSON.stringify(body) });
  return (await response.json()) as Answer;
}

const login = ({ username, password } = ANONYMOUS) =>
  call<LoginAnswer>(ENV.api.session.login, {
    Login: { Username: username, Password: password, Domain: 'WWW' },
    SourceSystem: 3,
  });

const clearSession = (Signature: string | null) => call(ENV.api.session.clearSession, { Signature });

const INVALID_SESSION = { Code: 1033, Message: 'InvalidSessionToken', Details: '' };

describe('sessions', () => {
  it('keeps several of one account alive until each is closed or left idle', async () => {
    const [first, second] = [await login(GIULIA), await login(GIULIA)];
    expect(first.Agent).toMatchObject({ Name: 'Giulia', LoyaltyLevel: 'Member' });
    expect(first.Signature).not.toBe(second.Signature);

    expect(await call(ENV.api.session.logout, { Signature: first.Signature })).toEqual({});
    expect(await clearSession(first.Signature)).toEqual(INVALID_SESSION);
    expect(await clearSession(second.Signature)).toEqual({});

    simulator.clock.advance(19 * 60_000);
    expect(await clearSession(second.Signature)).toEqual({});
    simulator.clock.advance(21 * 60_000);
    expect(await clearSession(second.Signature)).toEqual(INVALID_SESSION);
    expect(await clearSession(null)).toEqual(INVALID_SESSION);
  });

  it('refuses unknown users and wrong passwords, and gives the anonymous account no customer', async () => {
    expect(await login({ ...GIULIA, password: 'wrong' })).toMatchObject({ Code: 1005 });
    expect(await login({ ...GIULIA, username: 'nobody@example.com' })).toMatchObject({ Code: 1005 });
    expect((await login()).Agent).toBeNull();
  });

  it('keeps the earlier token of a renewed session, and its state until the session is cleared', () => {
    const { sessions, accounts } = new Operator();
    const seats = new Slot<string[]>(() => []);
    const session = sessions.open(accounts[0]);
    const other = sessions.open(accounts[0]);
    const earlier = session.signature;
    session.state.of(seats).push('7A');

    expect(sessions.find(sessions.renew(session)).state.of(seats)).toEqual(['7A']);
    expect(sessions.find(earlier)).toBe(session);
    expect(other.state.of(seats)).toEqual([]);
    session.state.clear();
    expect(session.state.of(seats)).toEqual([]);
  });

  it('shares nothing between simulators, and forgets everything on reset', async () => {
    const { Signature } = await login(GIULIA);
    const other = createSimulator();
    expect(other.log.calls).toEqual([]);

    simulator.accounts[1].agent!.LoyaltyPoints = 0;
    simulator.reset();
    expect(simulator.accounts[1].agent!.LoyaltyPoints).toBe(1250);
    expect(await clearSession(Signature)).toEqual(INVALID_SESSION);
  });
});

describe('movements of points', () => {
  it('are 120 in a long history, told by period and kind', async () => {
    // Just after midnight in Italy: the day before in most of the world.
    simulator.clock.stopAt('2027-06-30T22:10:00Z');
    const { Signature, Agent } = await login({ ...GIULIA, username: 'luca.moretti@example.com' });
    const ask = async (LoyaltyTransactionFilter: LoyaltyTransactionFilter | null, ShowTransaction = true) => {
      const body = { Signature, CustomerId: Agent!.CustomerId, ShowTransaction, LoyaltyTransactionFilter };
      return (await call<GetLoyaltyPointsAnswer>(ENV.api.customer.getLoyaltyPoints, body)).LoyaltyTransactions;
    };
    const minute = (text: string) => `/Date(${Date.parse(text)}+0000)/`;

    expect(await ask(null, false)).toBeUndefined();
    const all = await ask(null);
    expect(all).toHaveLength(120);
    const debits = await ask({ TransactionsType: LoyaltyTransactionType.Debit });
    expect(debits).toEqual(all!.filter(({ TransactionType }) => TransactionType === 0));
    expect(debits).toHaveLength(24);

    const today = { TransactionStartDate: minute('2027-07-01T00:00+02:00') };
    expect(await ask({ ...today, TransactionEndDate: minute('2027-07-01T23:59+02:00') })).toEqual([all![0]]);
    expect(await ask({ TransactionEndDate: minute('2027-06-30T23:59+02:00') })).toEqual(all!.slice(1));
  });
});

describe('request log', () => {
  it('keeps what was sent, and shows it without passwords and card numbers', async () => {
    await login({ ...GIULIA, password: 'wrong' });
    const Payment = {
      AccountNumber: '4111111111111111',
      PaymentFields: [{ FieldName: 'CC::VerificationCode', FieldValue: '123' }],
    };
    await call(ENV.api.session.clearSession, { Payment });

    expect(simulator.log.of('Login')).toMatchObject([
      { status: 500, code: 1005, body: { Login: { Password: 'wrong' } } },
    ]);
    const shown = await (await simulator.fetch(`${location.origin}/_simulator/log`)).text();
    expect(shown).toContain('•••• 1111');
    expect(shown).not.toMatch(/wrong|4111111111111111|"123"/);
  });
});

describe('monitoring', () => {
  it('keeps the reported lines, also one that comes in the query', async () => {
    const { BASE_URL, loggingCall, apiFailureCall } = ENV.appMonitoring.api;
    const report = (address: string, body: string) => simulator.fetch(BASE_URL + address, { method: 'POST', body });
    await report(apiFailureCall, 'tipo=error');
    await report(`${loggingCall}?${encodeURIComponent('Error=akamai-locked. Ref:#18')}`, 'akamai-locked');
    expect(simulator.monitoring).toMatchObject([
      { kind: 'failure', text: 'tipo=error' },
      { kind: 'log', text: 'Error=akamai-locked. Ref:#18' },
    ]);
  });
});

describe('web sites', () => {
  it('has every page that the app opens', async () => {
    const addresses = Object.entries(AppGlobals.URL)
      .filter(([name]) => !name.startsWith('PAYPAL'))
      .flatMap(([, address]) => Object.values(address));
    const { BASE_URL, it: italian, en: english } = ENV.api.passwordReset;
    for (const address of [...addresses, BASE_URL + italian, BASE_URL + english])
      expect((await simulator.fetch(address)).status, address).toBe(200);
  });

  it('tells what each loyalty level gives, with terms that can be opened', async () => {
    const address = ENV.api.sitecore.BASE_URL + ENV.api.sitecore.loyaltyBenefits.url.replace('{LANG}', 'en');
    const { levels, extras } = (await (await simulator.fetch(address)).json()) as LoyaltyBenefitsContent;
    const entries = levels!.map(({ code, amexHolder }) => `${code} ${amexHolder}`);
    const inProgramme = Object.values(LoyaltyLevel).filter((level) => !['', '-', 'Base'].includes(level));
    expect(entries.toSorted()).toEqual(inProgramme.flatMap((level) => [`${level} false`, `${level} true`]).toSorted());
    const terms = extras![0].attributes.find(({ key }) => key === 'footerTableBody')!;
    expect((await simulator.fetch(terms.value)).status).toBe(200);
  });

  it('switches content on and off', async () => {
    const page = async (): Promise<unknown> =>
      (
        await simulator.fetch(`${ENV.api.sitecore.BASE_URL}api/AppPageContent.aspx?lang=en&pagename=rules-update`)
      ).json();
    expect(await page()).toMatchObject({ pages: [] });
    simulator.content['rules-update'] = true;
    expect(await page()).toMatchObject({ pages: [{ context: { ios: { show_boarding: true } } }] });
  });
});
