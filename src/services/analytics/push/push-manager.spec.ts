import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { AppGlobals } from '~/config/app-globals';
import type { PushArchiveItem } from '~/models/analytics/push-message';
import { Agent } from '~/models/customer/agent';
import { PushFlag } from '~/models/device/device-settings';
import { StorageKey } from '~/models/device/storage-key';
import { AppEvent } from '~/models/ui/app-event';
import { AuthSvc } from '~/services/customer/auth-svc';
import { NativePlugins } from '~/services/device/native-plugins';
import { NotificationSettings } from '~/services/device/notification-settings';
import { KeyValueStore } from '~/services/device/storage/key-value-store';
import { SettingsSvc } from '~/services/device/storage/settings-svc';
import { EventsMng } from '~/services/ui/events-mng';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { PushArchiveSvc } from './push-archive-svc';
import { PushManager } from './push-manager';

const { Operative, Commerciali } = PushFlag;
const push = (id: string, fields: object = {}, content: object = {}) => ({
  isClicked: false,
  ...fields,
  Notification: { _mId: id, _dId: 'd', msg_detail_title: id, ...content },
});

describe('PushManager', () => {
  /** What the phone's plugin tells to whom. */
  let listeners: Map<string, ((data: unknown) => void)[]>;
  let registered: Record<string, string>[];
  let permission: unknown;
  let hasPlugin: boolean;
  let opened: string[][];
  const showConfirm = vi.fn();
  const areEnabled = vi.fn();

  const tell = (event: string, data: object) => listeners.get(event)?.forEach((listener) => listener(data));
  const manager = () => TestBed.inject(PushManager);
  const flags = () => TestBed.inject(SettingsSvc).currentData?.push_flags;
  const archived = async () => (await TestBed.inject(PushArchiveSvc).getArchive()).map(({ key }) => key).sort();
  /** Counted in turns: on a busy machine, milliseconds pass before the storage has answered. */
  const settled = async () => {
    for (let turn = 0; turn < 20; turn++) await new Promise((resolve) => setTimeout(resolve));
  };

  beforeEach(async () => {
    listeners = new Map();
    registered = [];
    opened = [];
    permission = true;
    hasPlugin = true;
    showConfirm.mockReset();
    areEnabled.mockReset().mockResolvedValue(true);
    const native: Partial<NativePlugins> = {
      has: () => Promise.resolve(hasPlugin),
      call: <T>() =>
        permission instanceof Error ? Promise.reject(permission) : Promise.resolve({ value: permission } as T),
      attempt: (_, method, options) => {
        if (method === 'collectPII') registered.push(options as Record<string, string>);
        return Promise.resolve(true);
      },
      listen: (_, event, listener) => {
        listeners.set(event, [...(listeners.get(event) ?? []), listener as (data: unknown) => void]);
        return Promise.resolve();
      },
    };
    TestBed.configureTestingModule({
      providers: [
        provideSimulatedBackEnd(),
        { provide: NativePlugins, useValue: native },
        { provide: NotificationSettings, useValue: { areEnabled } },
        { provide: PageStack, useValue: { active: () => ({ name: 'HomePage' }) } },
        { provide: AlertUI, useValue: { showConfirm } },
      ],
    });
    TestBed.inject(EventsMng).subscribe(AppEvent.PushMessage, ({ data, params }) => {
      opened.push([...(data as PushArchiveItem[]).map(({ key }) => key), params?.appStatus ?? '']);
    });
    await TestBed.inject(KeyValueStore).set(StorageKey.SessionBootTimestamp, new Date(2026, 4, 7, 9, 5).getTime());
    await TestBed.inject(SettingsSvc).load();
    await TestBed.inject(AuthSvc).setupStorage();
    await TestBed.inject(PushArchiveSvc).setupStorage();
  });
  afterEach(() => {
    AppGlobals.platform.isPlatformInPause = false;
    vi.useRealTimers();
  });

  it('archives and announces each message once, also after a second start', async () => {
    await manager().initOnPlatformReady();
    await manager().initOnPlatformReady();
    tell('notification', push('a', { isClicked: 'true' }));
    tell('notification', { ...push('b'), Notification: [push('b').Notification] });
    tell('notification', push('untitled', {}, { msg_detail_title: '' }));
    tell('notification', { isClicked: true });
    await settled();
    expect(opened).toEqual([
      ['ad', 'active'],
      ['bd', 'active'],
    ]);
    expect(await archived()).toEqual(['ad', 'bd']);
    expect(manager().pushInfo.lastPush).toMatchObject(push('b'));
  });

  it('keeps a tapped message until the app is back, and announces no other that came meanwhile', async () => {
    await manager().initOnPlatformReady();
    AppGlobals.platform.isPlatformInPause = true;
    tell('notification', push('tapped', { isClicked: true }));
    tell('notification', push('other'));
    await settled();
    expect(opened).toEqual([]);
    expect(manager().hasDeferredNotifications).toBe(true);

    AppGlobals.platform.isPlatformInPause = false;
    document.dispatchEvent(new Event('resume'));
    await settled();
    expect(opened).toEqual([['tappedd', 'active']]);
    expect(await archived()).toEqual(['otherd', 'tappedd']);
  });

  it.each([
    ['is refused', false],
    ['cannot be asked for', new Error('broken')],
  ])('hears nothing when the permission %s, until a later start', async (_, answer) => {
    permission = answer;
    await manager().initOnPlatformReady();
    expect([manager().isPluginReady, listeners.size]).toEqual([false, 0]);
    permission = true;
    await manager().initOnPlatformReady();
    expect([manager().isPluginReady, listeners.size]).toEqual([true, 2]);
  });

  it('tells the push service whose phone it is', async () => {
    await manager().initOnPlatformReady();
    tell('token', { value: 'token' });
    await vi.waitFor(() => expect(registered).toHaveLength(1));
    expect(manager().pushInfo.token).toBe('token');
    expect(registered[0]).toEqual({
      customer_id: '',
      push_commerciali: 'false',
      push_operative: 'false',
      versione_app: AppGlobals.APP_VERSION,
      data_ultimo_accesso: '2026-05-07 09:05',
      tipo_app: 'TirvoRail',
      lingua_navigazione: 'it',
      customer_email: 'anonymous.push@tirvorail.example',
    });

    const customer = new Agent({ CustomerId: '77', Email: 'ada@example.com' });
    await TestBed.inject(AuthSvc).setStorage({ Signature: 's', Agent: customer });
    tell('token', { value: 'next' });
    await vi.waitFor(() => expect(registered).toHaveLength(2));
    expect(registered[1]).toMatchObject({ customer_id: '77', customer_email: 'ada@example.com' });
  });

  describe('at the first launch', () => {
    const enable = () => firstValueFrom(manager().enablePushSettings_FirstBoot());

    it('switches both kinds on', async () => {
      await manager().initOnPlatformReady();
      expect(await enable()).toBe(true);
      await settled();
      expect(flags()).toEqual({ operative: true, commercial: true });
      expect(registered.at(-1)).toMatchObject({ push_operative: 'true', push_commerciali: 'true' });
    });

    it('asks about commercial messages where the phone wants it', async () => {
      permission = 'CUSTOM_CONFIRM_REQUIRED';
      await manager().initOnPlatformReady();
      await enable();
      await settled();
      expect(flags()).toEqual({ operative: true, commercial: false });
      const [, , { onConfirm }] = showConfirm.mock.calls[0] as [string, string, { onConfirm: () => void }];
      onConfirm();
      await settled();
      expect(flags()).toEqual({ operative: true, commercial: true });
    });

    it('leaves both off where nothing can be registered', async () => {
      hasPlugin = false;
      await manager().initOnPlatformReady();
      expect(await enable()).toBe(true);
      await settled();
      expect(flags()).toEqual({ operative: false, commercial: false });
    });

    it('waits a good minute for the permission, then changes nothing', async () => {
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
      areEnabled.mockResolvedValue(false);
      const isEnabled = enable();
      await vi.advanceTimersByTimeAsync(73_400);
      expect(areEnabled).toHaveBeenCalledTimes(20);
      await vi.advanceTimersByTimeAsync(100);
      expect(await isEnabled).toBe(false);
      expect(areEnabled).toHaveBeenCalledTimes(21);
      expect(flags()).toEqual({ operative: false, commercial: false });
    });
  });

  it('takes back only the flag that it could not register', async () => {
    await manager().setFlags([{ key: Operative, val: true }]);
    hasPlugin = false;
    await manager().setFlags([
      { key: Operative, val: true },
      { key: Commerciali, val: true },
    ]);
    expect(flags()).toEqual({ operative: true, commercial: false });
  });
});
