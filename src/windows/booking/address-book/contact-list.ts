import { signal } from '@angular/core';
import { finalize } from 'rxjs';
import type { Observable } from 'rxjs';
import type { BookContact } from '~/models/booking/passengers/contact-choice';

/** The people in an address book, fetched once and again after a failure. */
export class ContactList {
  private readonly loaded = signal<readonly BookContact[] | null>([]);
  private readonly loading = signal(false);

  /** Null after a failure. */
  readonly contacts = this.loaded.asReadonly();
  readonly isLoading = this.loading.asReadonly();

  constructor(private readonly fetch: () => Observable<readonly BookContact[]>) {}

  load(): void {
    if (this.loading()) return;
    this.loading.set(true);
    this.fetch()
      .pipe(finalize(() => this.loading.set(false)))
      .subscribe({ next: (contacts) => this.loaded.set(contacts), error: () => this.loaded.set(null) });
  }
}
