import { TestBed } from '@angular/core/testing';
import { AppGlobals } from '~/config/app-globals';
import type { PushPayload } from '~/models/analytics/push-message';
import { Agent } from '~/models/customer/agent';
import { AuthSvc } from '~/services/customer/auth-svc';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { describeInEveryZone } from '~/testing/device-zone';
import { PushArchiveSvc } from './push-archive-svc';

const push = (id: string, msg_expiry_date?: string): PushPayload => ({
  isClicked: false,
  Notification: { _mId: id, _dId: 'd', msg_detail_title: id, msg_expiry_date },
});

describe('PushArchiveSvc', () => {
  let unread: number | undefined;
  const archive = () => TestBed.inject(PushArchiveSvc);
  const keys = async (...view: Parameters<PushArchiveSvc['getArchive']>) =>
    (await archive().getArchive(...view)).map(({ key }) => key);
  const logIn = (CustomerId: string) =>
    TestBed.inject(AuthSvc).setStorage({ Signature: 's', Agent: new Agent({ CustomerId }) });

  /** The app as it is opened again: nothing is left but what the device has kept. */
  function open(): void {
    TestBed.resetTestingModule().configureTestingModule({ providers: [provideSimulatedBackEnd()] });
    archive().notifier.subscribe((count) => (unread = count.unread));
  }
  async function start(): Promise<void> {
    open();
    await Promise.all([TestBed.inject(AuthSvc).setupStorage(), archive().setupStorage()]);
  }

  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 7, 12) });
    await start();
  });
  afterEach(() => vi.useRealTimers());

  it('loses none of the messages and marks that come at the same moment', async () => {
    const first = await archive().storeOnDb(push('a'));
    await Promise.all([
      archive().storeOnDb(push('b')),
      archive().markAsRead(first),
      archive().setupStorage(),
      archive().storeOnDb(push('c')),
    ]);
    await start();
    expect((await keys()).sort()).toEqual(['ad', 'bd', 'cd']);
    expect(await keys('timestamp', 'read')).toEqual(['ad']);
  });

  it('counts what the current customer has not read, from the start on', async () => {
    await archive().storeOnDb(push('nobody'));
    await logIn('7');
    await archive().storeOnDb(push('a'));
    await archive().storeOnDb(push('b'));
    await start();
    await vi.waitFor(() => expect(unread).toBe(2));

    const [item] = await archive().getArchive();
    await archive().markAsRead(item);
    await vi.waitFor(() => expect(unread).toBe(1));
    await logIn('8');
    await vi.waitFor(() => expect(unread).toBe(0));
    await TestBed.inject(AuthSvc).forgetCustomer();
    await vi.waitFor(() => expect(unread).toBe(1));
    expect(await keys()).toEqual(['nobodyd']);
  });

  it('files a message that comes during the start for the customer whose phone it is', async () => {
    await logIn('7');
    open();
    const stored = archive().storeOnDb(push('early'));
    await archive().setupStorage();
    await TestBed.inject(AuthSvc).setupStorage();
    expect(await stored).toMatchObject({ customerId: '7' });
  });

  it('shows the newest first, and a message that comes again as new', async () => {
    for (const id of ['a', 'b', 'c']) {
      await archive().storeOnDb(push(id));
      vi.setSystemTime(Date.now() + 1000);
    }
    for (const item of await archive().getArchive()) await archive().markAsRead(item);
    expect(await keys()).toEqual(['cd', 'bd', 'ad']);
    const [, , shown] = await archive().getArchive();
    await archive().storeOnDb(push('a'));
    await archive().markAsRead(shown);
    expect(await keys()).toEqual(['ad', 'cd', 'bd']);
    expect(await keys('read', 'unread')).toEqual(['ad']);
  });

  describeInEveryZone('a message expires', () => {
    it.each([
      ['at midnight in Italy', '2026-05-10T00:00:00', '2026-05-09T22:00:00Z'],
      ['in winter time', '2026-12-01T08:30:15', '2026-12-01T07:30:15Z'],
      ['whatever zone it names', '2026-05-10T12:00:00Z', '2026-05-10T10:00:00Z'],
      ['without a time at the day’s beginning', '2026-05-10', '2026-05-09T22:00:00Z'],
    ])('%s', async (_, text, expected) => {
      const { data } = await archive().storeOnDb(push('a', text));
      expect(data.Notification.msg_expiry_date).toBe(String(Date.parse(expected)));
    });

    it.each([undefined, '', 'soon', '2026-13-45T00:00:00'])('after the usual time when it says "%s"', async (text) => {
      const usual = new Date();
      usual.setDate(usual.getDate() + AppGlobals.push.expiryDays);
      const { data } = await archive().storeOnDb(push('a', text));
      expect(data.Notification.msg_expiry_date).toBe(String(usual.getTime()));
    });
  });

  it('drops what has expired at the next start, not before', async () => {
    await archive().storeOnDb(push('short', '2026-05-08T00:00:00'));
    await archive().storeOnDb(push('long', 'unreadable'));
    vi.setSystemTime(new Date(2026, 4, 9));
    expect(await keys()).toHaveLength(2);
    await start();
    expect(await keys()).toEqual(['longd']);
  });
});
