import { HttpErrorResponse } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { tap } from 'rxjs';
import { ENV } from '~/config/env';
import { AppStatusSvc } from '~/services/ui/app-status-svc';

const loginPath = ENV.api.session.login.toLowerCase();

/** Notices a login that was refused because the device's network address is blocked. */
export const lockedIpInterceptor: HttpInterceptorFn = (request, next) => {
  if (!request.url.toLowerCase().includes(loginPath)) return next(request);
  const appStatusSvc = inject(AppStatusSvc);
  return next(request).pipe(
    tap({
      error: (failure: unknown) => {
        if (failure instanceof HttpErrorResponse && failure.status === 403) appStatusSvc.checkLockedIpError(failure);
      },
    }),
  );
};
