import { AppGlobals } from '~/config/app-globals';

/**
 * Stands in for all native plugins while a browser pretends to be a phone. Like a real one it takes one record and gives
 * one record, and refuses anything else. `tirvoDevice.calls` lists what the app asked of the phone, as
 * "Share.share({…})"; `tirvoDevice.answers` holds what the phone answers, under "Share.share": a record, or a function of
 * the one that was sent, which may throw. Tests may set answers before the app starts.
 * `tirvoDevice.tell('ACS.notification', {…})` is the phone telling something to the app. An answer under such a name is
 * told as soon as the app listens.
 */
interface PretendedDevice {
  calls: string[];
  answers: Record<string, unknown>;
  /** Tells how many in the app have heard it. */
  tell(name: string, data: object): number;
}

declare global {
  interface Window {
    tirvoDevice?: Partial<PretendedDevice>;
  }
}

const listeners: Record<string, ((data: object) => void)[]> = {};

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
    'AdvertisingId.requestTracking': { value: 'Authorized' },
    'AdvertisingId.getAdvertisingId': { id: 'pretended-ad-id', status: 'Authorized' },
    'PushNotifications.checkPermissions': { receive: 'granted' },
    'ACS.requestPushPermission': { value: true },
    'ACS.token': { value: 'pretended-token' },
    ...window.tirvoDevice?.answers,
  },
  tell(name, data) {
    checkRecord(name, data);
    for (const listener of listeners[name] ?? []) listener(data);
    return listeners[name]?.length ?? 0;
  },
};
window.tirvoDevice = device;

/** What is no plain record reaches neither side of a real phone. */
function checkRecord(name: string, data: unknown): void {
  if (data !== undefined && Object.prototype.toString.call(data) !== '[object Object]') {
    throw new TypeError(`"${name}" takes and gives one record, not ${JSON.stringify(data)}`);
  }
}

export function answerCall(name: string, options?: object): unknown {
  checkRecord(name, options);
  device.calls.push(`${name}(${JSON.stringify(options) ?? ''})`);
  const answer = device.answers[name];
  const given: unknown = typeof answer === 'function' ? (answer as (options?: object) => unknown)(options) : answer;
  checkRecord(name, given);
  return given;
}

export function keepListener(name: string, listener: (data: object) => void): void {
  device.calls.push(`${name}(…)`);
  (listeners[name] ??= []).push(listener);
  if (name in device.answers) listener(device.answers[name] as object);
}
