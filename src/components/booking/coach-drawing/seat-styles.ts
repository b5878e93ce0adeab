/** How seats look, on the coach and in the legend: each shadow root with one of them needs its own copy. */
export const seatStyles = `
svg {
  display: block;
  inline-size: 100%;
  max-inline-size: 20rem;
  margin: auto;
}
.shell {
  fill: var(--tv-surface);
  stroke: var(--tv-control);
  stroke-width: 3;
}
:is(.windows, .doors) {
  stroke: color-mix(in srgb, var(--ion-color-primary) 20%, var(--tv-surface));
  stroke-width: 7;
  stroke-linecap: round;
}
.doors {
  stroke: color-mix(in srgb, var(--ion-color-primary) 65%, var(--tv-surface));
}
.wall {
  stroke: var(--ion-border-color);
  stroke-width: 2;
  stroke-linecap: round;
}
.place {
  fill: none;
  stroke: var(--tv-control);
  stroke-width: 32;
  stroke-linecap: round;
  stroke-linejoin: round;
}

/* taken seats lie flat, free ones stand out */
.table {
  fill: color-mix(in srgb, var(--tv-accent) 40%, var(--tv-surface));
}
/* where the accent is none */
@media (forced-colors: active) {
  .table {
    stroke: var(--tv-control);
  }
}
.seat {
  & .hit {
    fill: none;
    pointer-events: all;
  }
  & :is(.frame, .cushion) {
    fill: var(--ion-border-color);
  }
  & .star {
    display: none;
    fill: var(--ion-text-color);
  }
  & text {
    fill: var(--tv-muted);
    font: 600 15px var(--ion-font-family);
    text-anchor: middle;
    text-decoration: line-through;
  }
}
.seat:is(.seat-free, .seat-other, .seat-passenger) {
  & .frame {
    fill: var(--ion-color-primary);
  }
  & .cushion {
    fill: var(--tv-surface);
    stroke: var(--ion-color-primary);
    stroke-width: 2;
  }
  & text {
    fill: var(--ion-text-color);
    text-decoration: none;
  }
}
.seat.seat-free {
  cursor: pointer;
  & .frame {
    fill: color-mix(in srgb, var(--ion-color-primary) 40%, var(--tv-surface));
  }
  &:is(.group-premium, .group-premium-xl) .frame {
    fill: var(--tv-accent);
  }
  &:is(.group-premium, .group-premium-xl) .star {
    display: inline;
  }
}
.seat.seat-other .cushion {
  fill: var(--tv-selected);
}
.seat.seat-passenger {
  & .cushion {
    fill: var(--ion-color-primary);
  }
  & text {
    fill: var(--tv-surface);
  }
}
.seat.processing {
  animation: tv-breathe 0.6s ease-in-out infinite alternate;
}
.seat:focus-visible {
  outline: var(--tv-focus);
}
@keyframes tv-breathe {
  to {
    opacity: 0.45;
  }
}
`;
