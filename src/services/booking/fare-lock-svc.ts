import { Injectable, inject } from '@angular/core';
import { ScreenName } from '~/models/analytics/screen-name';
import type { FareLockChoice, FareLockInfo } from '~/models/booking/fares/fare-lock-info-reducer';
import { AnalyticsSvc } from '~/services/analytics/analytics-svc';
import { TaskRunner } from '~/models/common/task-runner';
import { Windows } from '~/services/ui/overlays/windows';

type ResponseFn = (choice: FareLockChoice | null) => void;

/** Offers to lock the price when a traveller has chosen the fares and hesitates. */
@Injectable({ providedIn: 'root' })
export class FareLockSvc {
  private readonly windows = inject(Windows);
  private readonly analyticsSvc = inject(AnalyticsSvc);

  private fareLockInfo: FareLockInfo | null = null;
  private userResponseFn: ResponseFn | null = null;
  private runner: TaskRunner | null = null;

  /** Replaces any task before it. Without an offer there is nothing to wait for. */
  initTask(info: FareLockInfo | null, onResponse: ResponseFn, start = true): void {
    this.disposeTask();
    if (!info?.choices.length) return;
    this.fareLockInfo = info;
    this.userResponseFn = onResponse;
    this.runner = new TaskRunner(() => this.showModal(), { intervalMSec: info.idleTimeoutMSec }, 'fareLockTask');
    if (start) this.startTask();
  }

  startTask(): void {
    this.runner?.start();
  }

  /** An answer that comes later is dropped. */
  disposeTask(): void {
    this.runner?.dispose();
    this.runner = null;
    this.fareLockInfo = null;
    this.userResponseFn = null;
  }

  async showModal(): Promise<void> {
    const { runner, fareLockInfo: info } = this;
    if (!runner || !info) return;
    runner.stop();
    void this.analyticsSvc.setCurrentScreen({ screenName: ScreenName.BookingFareLockProposition });
    const offers = await this.windows.open(
      'FareLockOffersContent',
      { info },
      { backdropDismiss: false, cssClass: 'fare-lock-offers-modal' },
    );
    const choice = await offers.closed;
    if (this.runner === runner) this.userResponseFn?.(choice ?? null);
  }
}
