import { Injectable } from '@angular/core';
import type { Position } from '~/models/device/position';

/** Without a limit, a phone that finds no satellite would never answer. The time for the traveller's consent is not counted. */
const PATIENCE_MSEC = 10_000;

@Injectable({ providedIn: 'root' })
export class GeolocationSvc {
  /** Where the device is. Fails without the traveller's consent, and when the position cannot be found in time. */
  getCurrentPosition(): Promise<Position> {
    return new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
        (failure) => reject(new Error(failure.message)),
        { timeout: PATIENCE_MSEC },
      );
    });
  }
}
