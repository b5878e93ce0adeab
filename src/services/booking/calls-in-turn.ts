import { finalize, Observable } from 'rxjs';

/**
 * Sends one call after the other. What was sent runs to its end also when nobody listens any more, since it may still
 * reach the back end; what nobody waits for by then is never sent.
 */
export class CallsInTurn {
  private last = Promise.resolve();

  run<Answer>(call: Observable<Answer>): Observable<Answer> {
    return new Observable((subscriber) => {
      this.last = this.last.then(
        () =>
          new Promise((end) => {
            if (subscriber.closed) end();
            else
              call.pipe(finalize(end)).subscribe({
                next: (answer) => subscriber.next(answer),
                error: (failure) => subscriber.error(failure),
                complete: () => subscriber.complete(),
              });
          }),
      );
    });
  }
}
