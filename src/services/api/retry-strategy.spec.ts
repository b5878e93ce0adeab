import { defer, throwError } from 'rxjs';
import { RetryStrategy } from './retry-strategy';

describe('RetryStrategy', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each([
    { rule: { maxRetryAttempts: 2 }, status: 500, attemptsAt: [0, 250, 750] },
    { rule: { scalingDuration: 100 }, status: 500, attemptsAt: [0, 100, 300, 600] },
    { rule: { excludedStatusCodes: [404] }, status: 404, attemptsAt: [0] },
  ])('tries at $attemptsAt ms with $rule and gives up with the last failure', ({ rule, status, attemptsAt }) => {
    const start = Date.now();
    const attempts: number[] = [];
    const error = vi.fn();
    defer(() => {
      attempts.push(Date.now() - start);
      return throwError(() => ({ status, attempt: attempts.length }));
    })
      .pipe(RetryStrategy.GenericRetryStrategy(rule))
      .subscribe({ error });

    vi.advanceTimersByTime(60_000);
    expect(attempts).toEqual(attemptsAt);
    expect(error).toHaveBeenCalledExactlyOnceWith({ status, attempt: attemptsAt.length });
  });
});
