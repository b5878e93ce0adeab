// STUB
import { Component, output } from '@angular/core';
import type { ComponentEvent } from '~/models/ui/component-event';

@Component({ selector: 'seatmap-access-card', template: '' })
export class SeatmapAccessCardComponent {
  readonly status = output<ComponentEvent<{ readonly isPresentable: boolean }, SeatmapAccessCardComponent>>();
  didFirstOpenMapOnEditSeat = false;

  openSeatMap(_standalone = false): Promise<boolean> {
    return Promise.resolve(false);
  }

  unsubscribeStateEvents(): void {}
}
