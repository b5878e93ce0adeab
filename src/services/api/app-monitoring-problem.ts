import type { HttpRequest } from '@angular/common/http';
import { ENV } from '~/config/env';

export enum AppMonitoringProblem {
  BootFailed = 'NoAvvio',
  HttpFailureHoldBooking = 'HttpFailureHoldBooking',
  HttpFailureManagePayment = 'HttpFailureManagePayment',
  HttpFailureFinalizeBooking = 'HttpFailureFinalizeBooking',
}

interface FailureTarget {
  api: string;
  problem: AppMonitoringProblem;
}

/** The calls that matter most for a purchase: their failures are reported. */
const ApiFailureTarget: readonly FailureTarget[] = [
  { api: ENV.api.booking.holdBooking, problem: AppMonitoringProblem.HttpFailureHoldBooking },
  { api: ENV.api.booking.managePayment, problem: AppMonitoringProblem.HttpFailureManagePayment },
  { api: ENV.api.booking.finalizeBooking, problem: AppMonitoringProblem.HttpFailureFinalizeBooking },
];

export function GetApiFailureByRequest(request: HttpRequest<unknown>): FailureTarget | undefined {
  return ApiFailureTarget.find(({ api }) => request.url.includes(api));
}
