import { inject, Injectable } from '@angular/core';
import { NEVER } from 'rxjs';
import type { Observable } from 'rxjs';
import type { PushArchive } from '~/models/analytics/push-message';
import { PushArchiveStorage } from './push-archive-storage';

/** The push messages that reached this device. None does yet, so the archive stays as it was loaded. */
@Injectable({ providedIn: 'root' })
export class PushArchiveSvc {
  private readonly storage = inject(PushArchiveStorage);

  /** How many messages the current customer has not read; silent until that number changes. */
  readonly notifier: Observable<{ unread: number }> = NEVER;

  setupStorage(): Promise<PushArchive> {
    return this.storage.load();
  }
}
