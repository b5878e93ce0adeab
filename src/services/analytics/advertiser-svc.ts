import { Injectable } from '@angular/core';

/** The phone's advertising identifier. No SDK that reads it is connected yet. */
@Injectable({ providedIn: 'root' })
export class AdvertiserSvc {
  /** Empty while it is not known. */
  readonly IDFA = '';

  initOnPlatformReady(): void {}
}
