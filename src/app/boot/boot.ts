import { inject, Injectable, InjectionToken } from '@angular/core';
import { switchMap } from 'rxjs';
import type { Subscription } from 'rxjs';
import { ErrorApi } from '~/models/api/error-api';
import { NavPages } from '~/models/ui/nav-pages';
import type { AutologinResult } from '~/services/customer/auth-svc';
import { NativeShell } from '~/services/device/native-shell';
import { AppStatusSvc } from '~/services/ui/app-status-svc';
import { PageStack } from '~/services/ui/navigation/page-stack';
import { Windows } from '~/services/ui/overlays/windows';
import { AdditionalServices } from './additional-services';
import { BootFailure } from './boot-failure';
import { LaunchOffers } from './launch-offers';
import { MandatoryServices } from './mandatory-services';
import { openByAddress } from './open-by-address';
import { Preparations } from './preparations';

const PAUSE_BEFORE_UNCOVERED_MSEC = 500;
/** By then the app is usable, whatever has become of the windows that open at the start. */
const SUCCESS_AT_LAST_MSEC = 500;
const UNCOVERED_AT_LAST_MSEC = 1_500;

export const RELOAD = new InjectionToken('RELOAD', { providedIn: 'root', factory: () => () => location.reload() });

/** Starts the app. Every start ends at Home or on a screen that says why not and offers to start again. */
@Injectable({ providedIn: 'root' })
export class Boot {
  private readonly appStatusSvc = inject(AppStatusSvc);
  private readonly preparations = inject(Preparations);
  private readonly mandatoryServices = inject(MandatoryServices);
  private readonly launchOffers = inject(LaunchOffers);
  private readonly failure = inject(BootFailure);
  private readonly nativeShell = inject(NativeShell);
  private readonly nav = inject(PageStack);
  private readonly windows = inject(Windows);
  private readonly additional = inject(AdditionalServices);
  private readonly reload = inject(RELOAD);

  readonly isCovered = this.appStatusSvc.isCovered.asReadonly();

  /** Home comes up under the preloader in the meantime. */
  private pause = Promise.resolve();
  private running: Subscription | undefined;
  private needsNewPage = false;

  /** A start that is still under way is given up. */
  bootApp(): void {
    this.running?.unsubscribe();
    this.appStatusSvc.updateState({ bootStatus: 'loading', akamaiLockedRef: '' });
    if (this.needsNewPage && navigator.onLine) {
      this.reload();
      return;
    }
    this.running = this.preparations
      .run()
      .pipe(
        switchMap(() => {
          void this.nativeShell.hideSplashScreen();
          return this.mandatoryServices.bootAppMandatoryServices();
        }),
        switchMap((login) => this.showHome(login)),
      )
      .subscribe({
        next: (login) => void this.succeed(login),
        error: (failure: unknown) => this.fail(failure),
      });
  }

  /** Files that did not come, and a storage that is stuck, the browser may give only to a new page. */
  private fail(failure: unknown): void {
    this.needsNewPage = !(failure instanceof ErrorApi);
    void this.failure.show(failure);
  }

  private async showHome(login: AutologinResult): Promise<AutologinResult> {
    this.pause = new Promise((resolve) => setTimeout(resolve, PAUSE_BEFORE_UNCOVERED_MSEC));
    await this.nav.setRoot(NavPages.HOME);
    return login;
  }

  private async succeed(login: AutologinResult): Promise<void> {
    this.additional.additionalServices();
    if (ngDevMode) void openByAddress(this.nav, this.windows);
    setTimeout(() => this.appStatusSvc.updateState({ bootStatus: 'completedSuccess' }), SUCCESS_AT_LAST_MSEC);
    setTimeout(() => this.appStatusSvc.isCovered.set(false), UNCOVERED_AT_LAST_MSEC);
    try {
      await this.launchOffers.show(login);
    } finally {
      this.disposeBootPreloader();
    }
  }

  private disposeBootPreloader(): void {
    this.appStatusSvc.updateState({ bootStatus: 'completedSuccess' });
    void this.pause.then(() => this.appStatusSvc.isCovered.set(false));
  }
}
