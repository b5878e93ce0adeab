import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { DateHelper } from '~/models/common/date-helper';

const TICK_MSEC = 30_000;

/** The time in Italy, for what changes on the screen as time goes by. */
@Injectable({ providedIn: 'root' })
export class ItalyClock {
  private readonly time = signal(DateHelper.NowInItaly());
  readonly now = this.time.asReadonly();

  constructor() {
    const timer = setInterval(() => this.time.set(DateHelper.NowInItaly()), TICK_MSEC);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }
}
