/*
 * Turns a list of push messages into at most one opened page. open() first lets
 * push_isAppReadyForDetail try again and again until the boot is over and a page is there, then
 * waits for logoutEnd, and last chooses between the detail page and the archive.
 */
import { inject, Injectable } from '@angular/core';
import { catchError, defer, firstValueFrom, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { PushArchiveItem } from '~/models/analytics/push-message';
import { NavPages } from '~/models/ui/nav-pages';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { PushManager } from '~/services/analytics/push/push-manager';
import { RetryStrategy } from '~/services/api/retry-strategy';
import { AuthFlow } from '~/services/customer/auth-flow';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';

/** Shows the push messages that the traveller has tapped, also those that opened the app. */
@Injectable({ providedIn: 'root' })
export class PushOpener {
  private readonly appStatusSvc = inject(AppStatusSvc);
  private readonly nav = inject(PageStack);
  private readonly pushManager = inject(PushManager);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly authFlow = inject(AuthFlow);

  /** Emits true once the app has started and shows a page; false when it has not after a good minute. */
  push_isAppReadyForDetail(): Observable<boolean> {
    // Each retry subscribes anew, and defer then reads the state afresh; a value made once would
    // repeat the first answer.
    return defer(() => {
      const isReady = this.appStatusSvc.isBootCompletedSuccess && this.nav.active() !== undefined;
      return isReady ? of(true) : throwError(() => new Error('The app is not ready'));
    }).pipe(
      RetryStrategy.GenericRetryStrategy({ scalingDuration: 350, maxRetryAttempts: 20 }),
      catchError(() => of(false)),
    );
  }

  async open(messages: readonly PushArchiveItem[], appStatus = 'unknown'): Promise<void> {
    const isReady = await firstValueFrom(this.push_isAppReadyForDetail());
    await this.authFlow.logoutEnd;
    const [push] = messages;
    // The first message decides for the whole list. An empty list ends here too.
    if (!isReady || !push || !this.pushManager.canPushDetailVisible(push.data, appStatus)) return;
    if (messages.length > 1) {
      await this.nav.push(NavPages.PUSH_ARCHIVE);
      return;
    }
    await this.nav.push(NavPages.PUSH_DETAIL, { push });
    // Comes after the page and is not awaited: a report that fails changes nothing for the
    // traveller.
    this.analyticsSvc.trackUTMCampaign(push.data).catch(() => undefined);
  }
}
