import { AppGlobals } from '~/config/app-globals';

/**
 * Stands in for all native plugins while a browser pretends to be a phone. `tirvoDevice.calls` lists what the app asked
 * of the phone, as "Share.share({…})"; `tirvoDevice.answers` holds what the phone answers, under "Share.share": a value,
 * or a function of the call's arguments, which may throw. Tests may set answers before the app starts.
 * `tirvoDevice.tell('ACS.onNotification', {…})` is the phone telling something to the app. An answer under such a name
 * is told as soon as the app listens.
 */
interface PretendedDevice {
  calls: string[];
  answers: Record<string, unknown>;
  /** Tells how many in the app have heard it. */
  tell(name: string, data?: unknown): number;
}

declare global {
  interface Window {
    tirvoDevice?: Partial<PretendedDevice>;
  }
}

const listeners: Record<string, ((data: unknown) => void)[]> = {};

const device: PretendedDevice = {
  calls: [],
  answers: {
    'App.getInfo': { version: AppGlobals.APP_VERSION, build: AppGlobals.APP_BUILD },
    'Device.getId': { identifier: 'pretended-device' },
    'Device.getInfo': { manufacturer: 'Pretended' },
    'didomi.getConsentsEnabled': {
      purposeEnabled: 'cookies,improve_products,measure_ad_performance',
      vendorsEnabled: 'appsflyer-YrPdGF63,googleana-Mz7pWmcF',
    },
    'androidIDFA.getAdId': { adId: 'pretended-ad-id', idfa: 'pretended-ad-id' },
    'PushNotifications.checkPermissions': { receive: 'granted' },
    'ACS.requestPushPermission': true,
    'ACS.onGetToken': 'pretended-token',
    ...window.tirvoDevice?.answers,
  },
  tell(name, data) {
    for (const listener of listeners[name] ?? []) listener(data);
    return listeners[name]?.length ?? 0;
  },
};
window.tirvoDevice = device;

export function answerCall(name: string, args: unknown[]): unknown {
  device.calls.push(`${name}(${args.map((arg) => JSON.stringify(arg) ?? String(arg)).join(', ')})`);
  const answer = device.answers[name];
  return typeof answer === 'function' ? (answer as (...args: unknown[]) => unknown)(...args) : answer;
}

export function keepListener(name: string, listener: (data: unknown) => void): void {
  device.calls.push(`${name}(…)`);
  (listeners[name] ??= []).push(listener);
  if (name in device.answers) listener(device.answers[name]);
}
