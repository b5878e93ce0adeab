import { defer, throwError } from 'rxjs';
import type { MonoTypeOperatorFunction, Observable } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import type { Agent } from '~/models/customer/agent';
import type { ApiCallOptions } from '~/services/api/api-call-options';
import { SessionApiBase } from '~/services/api/session-api-base';

/** The part of `CustomerSvc` that knows whom a call is for. */
export abstract class CustomerCalls extends SessionApiBase {
  getCustomerInSession(): Agent | null {
    return this.auth.currentInfo.Agent;
  }

  /** What one customer has asked for is never asked again as the next one, whose session stays as it is. */
  protected override relogin<T>(maximum: number): MonoTypeOperatorFunction<T> {
    return (operation) =>
      defer(() => {
        const isOwn = this.watchCustomer();
        const ifOwn = <R>(next: Observable<R>) =>
          defer(() => (isOwn() ? next : throwError(() => new ErrorApi({ message: 'the customer has left' }))));
        return ifOwn(operation).pipe(this.manageAdvancedRetries(() => ifOwn(this.auth.repairSession()), maximum));
      });
  }

  /** Tells later whether the customer is still the same: what was read for one must not become the next one's. */
  protected watchCustomer(): () => boolean {
    const find = () => this.getCustomerInSession()?.CustomerId;
    const before = find();
    return () => find() === before;
  }

  /** Repairs a lost session `invalidSessionRetries` times. Pages that hold no booking in it ask for that. */
  protected postInSession<Request, Answer>(
    path: string,
    body: () => Request,
    options?: ApiCallOptions,
  ): Observable<Answer> {
    return this.post<Request, Answer>(path, body, options).pipe(this.relogin(options?.invalidSessionRetries ?? 0));
  }
}
