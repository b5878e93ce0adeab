import { retry, throwError, timer } from 'rxjs';
import type { MonoTypeOperatorFunction } from 'rxjs';

interface RetryRule {
  maxRetryAttempts?: number;
  /** The pause grows by this much with every attempt. */
  scalingDuration?: number;
  /** A failure with one of these `status` values ends the stream at once. */
  excludedStatusCodes?: readonly number[];
}

/** Patience for tasks that poll until something is ready; calls to the back end have rules of their own. */
export const RetryStrategy = {
  GenericRetryStrategy<T>(rule: RetryRule = {}): MonoTypeOperatorFunction<T> {
    const { maxRetryAttempts = 3, scalingDuration = 250, excludedStatusCodes = [] } = rule;
    const isExcluded = (failure: unknown) =>
      excludedStatusCodes.includes((failure as { status?: number } | null)?.status as number);

    return retry({
      delay: (failure: unknown, failures) =>
        failures > maxRetryAttempts || isExcluded(failure)
          ? throwError(() => failure)
          : timer(failures * scalingDuration),
    });
  },
};
