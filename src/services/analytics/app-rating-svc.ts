import { inject, Injectable } from '@angular/core';
import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';
import { CurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { DeviceInfo } from '~/services/device/device-info';
import { DEFAULT_SETTINGS, SettingsSvc } from '~/services/device/storage/settings-svc';
import { RatingPrompt } from './rating-prompt';

/** Asks for a rating in the store after a purchase that went well, now and then. */
@Injectable({ providedIn: 'root' })
export class AppRatingSvc {
  // Asks the phone for its maker, which is known by the time that something is paid.
  private readonly deviceInfo = inject(DeviceInfo);
  private readonly settings = inject(SettingsSvc);
  private readonly ratingPrompt = inject(RatingPrompt);

  private hasAnomalies = false;

  /** Set while a payment has met a failure: such a traveller is not asked. */
  set bookingAnomaliesInProcess(hasAnomalies: boolean) {
    this.hasAnomalies = hasAnomalies;
  }

  isEligibleToPromptRequest(): boolean {
    const { enabled, retryGapMSec } = ENV.appRating[AppGlobals.platform.isIos ? 'ios' : 'android'];
    // Its phones have another store.
    if (!enabled || this.deviceInfo.isHuawei) return false;
    const { lastRatingTS } = this.settings.currentData ?? DEFAULT_SETTINGS;
    return (
      Date.now() - lastRatingTS >= retryGapMSec && CurrentBookingIdentity.isSessionBuyTicket() && !this.hasAnomalies
    );
  }

  promptForRatingRequest(delayMs = 0): void {
    this.prompt(delayMs).catch(() => undefined);
  }

  /** Whoever was asked has peace for a while: the store keeps the answer to itself. */
  private async prompt(delayMs: number): Promise<void> {
    if (!this.isEligibleToPromptRequest() || !(await this.ratingPrompt.isAvailable())) return;
    await new Promise((resolve) => setTimeout(resolve, delayMs));
    if (await this.ratingPrompt.showNow()) await this.settings.updateLastRatingAttemptTS();
  }
}
