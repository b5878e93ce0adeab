import { signal } from '@angular/core';
import type { SeatmapAccessCardComponent } from '~/components/booking/seats/seatmap-access-card';
import type { LoaderStatus } from '~/components/ui/full-screen-loader';
import type { ComponentEvent } from '~/models/ui/component-event';
import type { Leaving } from './leaving';
import type { PaymentSession } from './payment-session';

const LEAVE_AFTER_MSEC = 3500;

/** Whoever only changes seats is led straight to the seat map, and sees this page when coming back from it. */
export class SeatChange {
  readonly status = signal<LoaderStatus>('loading');
  /** Not so while the page is still on its way in: the seats may be known sooner. */
  private hasLeft = false;
  private exit: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly session: PaymentSession,
    private readonly leaving: Leaving,
  ) {}

  async openMap({
    emitter: card,
    payload: { isPresentable },
  }: ComponentEvent<{ readonly isPresentable: boolean }, SeatmapAccessCardComponent>): Promise<void> {
    if (!this.session.isSeatChange() || (isPresentable && card.didFirstOpenMapOnEditSeat)) return;
    // Nor does the map open over the page to which the traveller has gone meanwhile.
    if (!isPresentable || this.hasLeft || this.leaving.isUnderway()) {
      this.status.set('failed');
      return;
    }
    const isOpen = await card.openSeatMap(true).catch(() => false);
    this.status.set(isOpen ? 'completed' : 'failed');
    if (!isOpen && !this.hasLeft) this.exit = setTimeout(() => void this.leaving.goBack(true), LEAVE_AFTER_MSEC);
  }

  resume(): void {
    this.hasLeft = false;
  }

  stop(): void {
    this.hasLeft = true;
    clearTimeout(this.exit);
  }
}
