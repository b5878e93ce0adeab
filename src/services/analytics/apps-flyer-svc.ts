import { Injectable } from '@angular/core';

/** Tells campaigns what came of them. No attribution SDK is connected yet. */
@Injectable({ providedIn: 'root' })
export class AppsFlyerSvc {
  initOnDeviceReady(): void {}
}
