import { Injectable } from '@angular/core';

/** Asks for a rating after a purchase that went well. No rating prompt is connected yet: nobody is asked. */
@Injectable({ providedIn: 'root' })
export class AppRatingSvc {
  /** Set while a payment has met a failure: such a traveller is not asked. */
  bookingAnomaliesInProcess = false;

  promptForRatingRequest(_delayMs = 0): void {}
}
