import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppGlobals } from '~/config/app-globals';
import { ENV } from '~/config/env';
import { CurrentBookingIdentity } from '~/models/booking/current-booking-identity';
import { DeviceInfo } from '~/services/device/device-info';
import { DEFAULT_SETTINGS, SettingsSvc } from '~/services/device/storage/settings-svc';
import { IabSvc } from '~/services/ui/iab-svc';
import { RatingPrompt } from './rating-prompt';

const BUTTON_ASK_LATER_IDX = 2;

/** Asks for a rating in the store after a purchase that went well, now and then. */
@Injectable({ providedIn: 'root' })
export class AppRatingSvc {
  private readonly translate = inject(TranslateService);
  // Asks the phone for its maker, which is known by the time that something is paid.
  private readonly deviceInfo = inject(DeviceInfo);
  private readonly iabSvc = inject(IabSvc);
  private readonly settings = inject(SettingsSvc);
  private readonly ratingPrompt = inject(RatingPrompt);

  private hasAnomalies = false;
  private isListening = false;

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

  private async prompt(delayMs: number): Promise<void> {
    if (!this.isEligibleToPromptRequest() || !(await this.ratingPrompt.isAvailable())) return;
    this.listen();
    await this.ratingPrompt.configure({
      language: this.translate.getCurrentLang() ?? '',
      simpleMode: true,
      promptBeforeReview: false,
      storeAddress: {
        ios: AppGlobals.APP_STORE_ID_IOS,
        android: `market://details?id=${AppGlobals.APP_STORE_PACKAGE_ANDROID}`,
      },
      reviewType: { ios: 'InAppReview', android: 'InAppReview' },
    });
    setTimeout(() => void this.ratingPrompt.showNow(), delayMs);
  }

  private listen(): void {
    if (this.isListening) return;
    this.isListening = true;
    const recordAttempt = (buttonIndex: number) => {
      if (buttonIndex !== BUTTON_ASK_LATER_IDX) this.settings.updateLastRatingAttemptTS().catch(() => undefined);
    };
    this.ratingPrompt.onButtonPressed(recordAttempt).catch(() => undefined);
    this.ratingPrompt.onOpenAddress((url) => this.iabSvc.createBrowserTab(url)).catch(() => undefined);
  }
}
