import { Injectable, inject } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import type { FareLockChoice, FareLockInfo } from '~/models/booking/fares/fare-lock-info-reducer';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { TaskRunner } from '~/models/common/task-runner';
import type { OpenWindow } from '~/services/ui/overlays/open-window';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';
import { Windows } from '~/services/ui/overlays/windows';

type ResponseFn = (choice: FareLockChoice | null) => void;

/** Offers to lock the price when a traveller has chosen the fares and hesitates. */
@Injectable({ providedIn: 'root' })
export class FareLockSvc {
  private readonly windows = inject(Windows);
  private readonly analyticsSvc = inject(AnalyticsSvc);
  private readonly overlayWatch = inject(OverlayWatch);

  private fareLockInfo: FareLockInfo | null = null;
  private userResponseFn: ResponseFn | null = null;
  private runner: TaskRunner | null = null;
  private offers: OpenWindow<FareLockChoice | null> | null = null;

  /** Replaces any task before it. Without an offer there is nothing to wait for. The page tells what else keeps the traveller busy. */
  initTask(info: FareLockInfo | null, onResponse: ResponseFn, start = true, isBusy = () => false): void {
    this.disposeTask();
    if (!info?.choices.length) return;
    this.fareLockInfo = info;
    this.userResponseFn = onResponse;
    this.runner = new TaskRunner(
      () => (isBusy() ? undefined : this.showModal()),
      { intervalMSec: info.idleTimeoutMSec },
      'fareLockTask',
    );
    if (start) this.startTask();
  }

  startTask(): void {
    this.runner?.start();
  }

  /** An offer that is open goes as well. */
  disposeTask(): void {
    void this.offers?.close();
    this.offers = null;
    this.runner?.dispose();
    this.runner = null;
    this.fareLockInfo = null;
    this.userResponseFn = null;
  }

  /** Under another window it waits until that is closed, and then as long as before. */
  async showModal(): Promise<void> {
    const { runner, fareLockInfo: info } = this;
    if (!runner || !info || (await this.overlayWatch.whenFree()) || this.runner !== runner) return;
    runner.stop();
    void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.BookingFareLockProposition });
    const offers = await this.windows.open(
      'FareLockOffersContent',
      { info },
      { backdropDismiss: false, cssClass: 'fare-lock-offers-modal', unasked: true },
    );
    if (this.runner !== runner) {
      await offers.close();
      return;
    }
    this.offers = offers;
    const choice = await offers.closed;
    if (this.runner !== runner) return;
    this.offers = null;
    this.userResponseFn?.(choice ?? null);
  }
}
