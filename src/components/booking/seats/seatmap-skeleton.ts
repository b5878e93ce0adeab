import { Component } from '@angular/core';

const COLUMNS = [18, 69, 175, 226];
const ROWS = 10;

/** Stands in for a coach whose drawing is on its way: holds its place at once, shows after 250 ms. */
@Component({
  selector: 'seatmap-skeleton',
  template: `
    <svg viewBox="0 0 288 600">
      <path d="M2 600V48a40 40 0 0 1 40-40h204a40 40 0 0 1 40 40v552" />
      @for (seat of seats; track $index) {
        <rect width="44" height="44" rx="8" [attr.x]="seat.x" [attr.y]="seat.y" />
      }
    </svg>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--tv-3) var(--tv-4) 0;
      animation: tv-appear var(--tv-move) 250ms both;
    }
    svg {
      display: block;
      inline-size: 100%;
      max-inline-size: 20rem;
      margin: auto;
    }
    path {
      fill: var(--tv-surface);
      stroke: var(--ion-border-color);
      stroke-width: 3;
    }
    rect {
      fill: var(--ion-border-color);
    }
    @media (prefers-reduced-motion: no-preference) {
      rect {
        animation: tv-breathe 1.2s ease-in-out infinite alternate;
      }
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class SeatmapSkeleton {
  protected readonly seats = Array.from({ length: ROWS }, (_, row) =>
    COLUMNS.map((x) => ({ x, y: 78 + row * 51 })),
  ).flat();
}
