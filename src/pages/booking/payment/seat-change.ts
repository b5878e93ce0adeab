import { inject, signal } from '@angular/core';
import type { SeatmapAccessCardComponent } from '~/components/booking/seats/seatmap-access-card';
import type { LoaderStatus } from '~/components/ui/full-screen-loader';
import type { ComponentEvent } from '~/models/ui/component-event';
import { StackView } from '~/services/ui/navigation/stack-view';
import type { Leaving } from './leaving';
import type { PaymentSession } from './payment-session';

const LEAVE_AFTER_MSEC = 3500;

/** Whoever only changes seats is led straight to the seat map, and sees this page when coming back from it. */
export class SeatChange {
  private readonly view = inject(StackView);

  readonly status = signal<LoaderStatus>('loading');
  private exit: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly session: PaymentSession,
    private readonly leaving: Leaving,
  ) {}

  async openMap({
    emitter: card,
    payload: { isPresentable },
  }: ComponentEvent<{ readonly isPresentable: boolean }, SeatmapAccessCardComponent>): Promise<void> {
    if (!this.session.isSeatChange()) return;
    // Nor does the map open over the page to which the traveller has gone meanwhile.
    if (!isPresentable || !this.view.shown() || this.leaving.isUnderway()) {
      this.status.set('failed');
      return;
    }
    if (card.didFirstOpenMapOnEditSeat) return;
    const isOpen = await card.openSeatMap(true).catch(() => false);
    this.status.set(isOpen ? 'completed' : 'failed');
    if (!isOpen && this.view.shown()) this.exit = setTimeout(() => void this.leaving.goBack(true), LEAVE_AFTER_MSEC);
  }

  stop(): void {
    clearTimeout(this.exit);
  }
}
