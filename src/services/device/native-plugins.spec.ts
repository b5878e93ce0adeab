/*
 * Runs NativePlugins on Capacitor itself, with only the bridge functions below it replaced, and
 * then calls the pretended device directly. The first test follows records out to the bridge and
 * back to a listener; the second checks what is refused and what a listener hears.
 */
import { Capacitor } from '@capacitor/core';
import { TestBed } from '@angular/core/testing';
import { NativePlugins } from './native-plugins';
import { PlatformInfo } from './platform-info';
import { answerCall, keepListener } from './pretended-device';

/** What a phone puts into its web view for each plugin of the build. */
const methods = [
  { name: 'collectPII', rtype: 'promise' },
  { name: 'addListener', rtype: 'callback' },
];

it('hands a plugin one record, and hears what it tells by itself', async () => {
  const sent: unknown[][] = [];
  let tell = (_data: object): void => undefined;
  Object.assign(Capacitor, {
    PluginHeaders: [{ name: 'ACS', methods }],
    // The push gives the new length of the list, so the first call is answered with { sent: 1 }.
    nativePromise: (...call: unknown[]) => Promise.resolve({ sent: sent.push(call) }),
    nativeCallback: (_plugin: string, method: string, options: object, listener: typeof tell) => {
      sent.push([method, options]);
      tell = listener;
      return Promise.resolve('1');
    },
  });
  TestBed.configureTestingModule({ providers: [{ provide: PlatformInfo, useValue: { isDevice: true } }] });
  const native = TestBed.inject(NativePlugins);
  const heard: object[] = [];

  expect(await native.call('ACS', 'collectPII', { customer_id: '7' })).toEqual({ sent: 1 });
  await native.listen('ACS', 'token', (data) => heard.push(data));
  expect(sent).toEqual([
    ['ACS', 'collectPII', { customer_id: '7' }],
    ['addListener', { eventName: 'token' }],
  ]);
  tell({ value: 'a' });
  expect(heard).toEqual([{ value: 'a' }]);

  // The header of ACS names no such method, so Capacitor throws, which attempt turns into false.
  expect(await native.attempt('ACS', 'unknown')).toBe(false);
  await expect(native.listen('Missing', 'token', () => undefined)).rejects.toThrow('not implemented');
});

it('pretends no more than a phone can do', () => {
  const { answers, tell } = window.tirvoDevice as Required<NonNullable<Window['tirvoDevice']>>;
  // A bare true is no record: answerCall refuses it as an answer, just as it refuses wrong
  // options.
  answers['ACS.requestPushPermission'] = true;
  const refused: (() => unknown)[] = [
    () => answerCall('ACS.collectPII', ['name', {}]),
    () => answerCall('ACS.requestPushPermission'),
    () => tell('ACS.token', 'a' as never),
  ];
  for (const run of refused) expect(run).toThrow('one record');

  const heard = vi.fn();
  keepListener('ACS.token', heard);
  // The standing answer was told when the listener was added; tell then counts this one listener.
  expect(tell('ACS.token', { value: 'b' })).toBe(1);
  expect(heard.mock.calls).toEqual([[{ value: 'pretended-token' }], [{ value: 'b' }]]);
});
