import { AppGlobals } from '~/config/app-globals';

/**
 * Stands in for all native plugins while a browser pretends to be a phone. `tirvoDevice.calls` lists what the app asked
 * of the phone, as "Share.share({…})"; `tirvoDevice.answers` holds what the phone answers, under "Share.share": a value,
 * or a function of the call's arguments, which may throw. Tests may set answers before the app starts.
 */
interface PretendedDevice {
  calls: string[];
  answers: Record<string, unknown>;
}

declare global {
  interface Window {
    tirvoDevice?: Partial<PretendedDevice>;
  }
}

const device: PretendedDevice = {
  calls: [],
  answers: {
    'App.getInfo': { version: AppGlobals.APP_VERSION, build: AppGlobals.APP_BUILD },
    'Device.getId': { identifier: 'pretended-device' },
    'Device.getInfo': { manufacturer: 'Pretended' },
    'PushNotifications.checkPermissions': { receive: 'granted' },
    ...window.tirvoDevice?.answers,
  },
};
window.tirvoDevice = device;

export function answerCall(name: string, args: unknown[]): unknown {
  device.calls.push(`${name}(${args.map((arg) => JSON.stringify(arg) ?? String(arg)).join(', ')})`);
  const answer = device.answers[name];
  return typeof answer === 'function' ? (answer as (...args: unknown[]) => unknown)(...args) : answer;
}
