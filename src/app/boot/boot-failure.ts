import { inject, Injectable } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import { ErrorApi } from '~/models/api/error-api';
import { ErrorCode } from '~/models/api/error-code';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { AppMonitoringProblem } from '~/services/api/app-monitoring-problem';
import { AppMonitoringSvc } from '~/services/api/app-monitoring-svc';
import { NativeShell } from '~/services/device/native-shell';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { RootWindows } from '~/services/ui/overlays/root-windows';

/** Tells the traveller, and the operator, that the app could not start. */
@Injectable({ providedIn: 'root' })
export class BootFailure {
  private readonly appStatusSvc = inject(AppStatusSvc);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly appMonitoringSvc = inject(AppMonitoringSvc);
  private readonly nativeShell = inject(NativeShell);
  private readonly windows = inject(RootWindows);

  async show(failure: unknown): Promise<void> {
    void this.nativeShell.hideSplashScreen();
    const error = failure instanceof ErrorApi ? failure : undefined;
    if (error?.code === ErrorCode.CheckVersionError && (await this.refuseRelease(error.code))) return;
    this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.BootFailed }).catch(() => undefined);
    this.appMonitoringSvc.loggingError(AppMonitoringProblem.BootFailed, this.detailsOf(error));
    this.appStatusSvc.updateState({ bootStatus: 'completedFailed' });
  }

  /** False when the window cannot be shown: the failed view then stands in for it. */
  private refuseRelease(code: number): Promise<boolean> {
    return this.windows.showReleaseWarningModal(code, true).then(
      () => true,
      () => false,
    );
  }

  private detailsOf(error: ErrorApi | undefined): string {
    const { bootStatus, akamaiLockedRef } = this.appStatusSvc.state;
    if (bootStatus === 'completedForbidden') return `akamai-locked. Ref:${akamaiLockedRef}`;
    const { appMonDetails } = (error?.contextData ?? {}) as { appMonDetails?: string };
    return appMonDetails ?? 'not-specified';
  }
}
