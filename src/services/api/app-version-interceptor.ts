import type { HttpInterceptorFn } from '@angular/common/http';
import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';

/** Tells every service which release of the app is asking. */
export const appVersionInterceptor: HttpInterceptorFn = (request, next) => {
  const version = ENV.appMonitoring.headerAppVersion
    .replace('{os}', AppGlobals.platform.isIos ? 'ios' : 'android')
    .replace('{x.y.z}', AppGlobals.APP_VERSION);
  return next(request.clone({ setHeaders: { 'app-version': version } }));
};
