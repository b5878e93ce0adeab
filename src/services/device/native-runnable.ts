import { AppGlobals } from '~/config/app-globals';

/**
 * Guards a function that calls an outside SDK of the phone: in a browser it is not called, and a call that cannot even
 * be made is ignored; both answer true. What the SDK itself answers, a failure too, is passed on.
 */
export function nativeRunnable<Args extends unknown[], Answer>(run: (...args: Args) => Answer | Promise<Answer>) {
  return (...args: Args): Promise<Answer | true> => {
    if (!AppGlobals.platform.isDevice) return Promise.resolve(true);
    try {
      return Promise.resolve(run(...args));
    } catch {
      return Promise.resolve(true);
    }
  };
}
