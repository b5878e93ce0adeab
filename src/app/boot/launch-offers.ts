import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import { PushOnPhone } from '~/services/analytics/push/push-on-phone';
import type { AutologinResult } from '~/services/customer/auth-svc';
import { AuthSvc } from '~/services/customer/auth-svc';
import { DeepLinker } from '~/services/ui/navigation/deep-linker';
import { ReleaseUpdaterSvc } from '~/services/ui/release-updater-svc';
import { RootWindows } from '~/services/ui/overlays/root-windows';

const PAUSE_BEFORE_LINK_MSEC = 500;
const PAUSE_BEFORE_PUSH_MSEC = 4_000;
const RELEASE_WARNINGS = [ErrorCode.CheckVersionWarning, ErrorCode.CheckVersionError];

/** What is due at this launch, once Home is shown. */
@Injectable({ providedIn: 'root' })
export class LaunchOffers {
  private readonly auth = inject(AuthSvc);
  private readonly deepLinker = inject(DeepLinker);
  private readonly pushOnPhone = inject(PushOnPhone);
  private readonly releaseUpdaterSvc = inject(ReleaseUpdaterSvc);
  private readonly windows = inject(RootWindows);

  /** Ends when Home, or the window over it, can be seen. */
  async show([login, isFallback, cause]: AutologinResult): Promise<void> {
    this.deepLinker.consumeDeferredLink(PAUSE_BEFORE_LINK_MSEC);
    void this.pushOnPhone.run((pushManager) => pushManager.consumeCachedPush());
    const warnings = login instanceof ErrorApi ? [] : (login.Warnings ?? []);
    void this.windows.showReleaseWarningModal(warnings.find(({ Code }) => RELEASE_WARNINGS.includes(Code))?.Code);

    const { isBoardingTime, isUpdateTime } = this.releaseUpdaterSvc;
    if (isBoardingTime || isUpdateTime) {
      await this.greet();
      if (isBoardingTime) this.enablePushNotifications();
    } else if (isFallback && cause?.code === ErrorCode.AuthenticationFailedWithCredentials) {
      await this.windows.openLoginPage({}, false);
    }
  }

  private greet(): Promise<void> {
    const { canShowBoarding, canShowSignInOnBoot } = this.releaseUpdaterSvc;
    const contents = canShowBoarding ? this.releaseUpdaterSvc.getBoardingContents(this.auth.isAnonymousUser()) : [];
    return this.windows.boardingTimeFlow(contents, canShowSignInOnBoot && !this.auth.isCustomerLogged());
  }

  private enablePushNotifications(): void {
    setTimeout(() => {
      void this.pushOnPhone.run((pushManager) => firstValueFrom(pushManager.enablePushSettings_FirstBoot()));
    }, PAUSE_BEFORE_PUSH_MSEC);
  }
}
