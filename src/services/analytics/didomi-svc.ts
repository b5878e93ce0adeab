import { Injectable } from '@angular/core';
import { NEVER } from 'rxjs';
import type { Observable } from 'rxjs';

export interface CmpUserStatus {
  purposeEnabled: string;
  vendorsEnabled: string;
  /** The traveller lets the attribution service run. */
  isAFConsentsOK: boolean;
}

/** The traveller's privacy choices. No consent SDK is connected yet: no choice is ever known, so none counts as given. */
@Injectable({ providedIn: 'root' })
export class DidomiSvc {
  readonly notifier: Observable<CmpUserStatus> = NEVER;

  initOnPlatformReady(): void {}

  /** Answers false when the choices cannot be shown. */
  showPreferences(): Promise<boolean> {
    return Promise.resolve(false);
  }
}
