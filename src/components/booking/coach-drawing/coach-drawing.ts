import type { ElementRef } from '@angular/core';
import { Component, computed, effect, input, viewChild } from '@angular/core';
import { sanitizeDrawing } from '~/services/ui/markup';
import { seatStyles } from './seat-styles';

/** Made safe already: that takes longer than to show them, and travellers go to and fro between coaches. */
const safeDrawings = new Map<string, string>();
const MANY = 30;

function makeSafe(drawing: string): string {
  const safe = safeDrawings.get(drawing) ?? sanitizeDrawing(drawing);
  if (safeDrawings.size >= MANY) safeDrawings.clear();
  safeDrawings.set(drawing, safe);
  return safe;
}

/**
 * A coach as the operator draws it, whose own style sheet reaches nothing else: it stands in a shadow root, together
 * with the app's looks for seats. Who shows it finds its seats in `root`, sets their classes and listens there.
 */
@Component({
  selector: 'coach-drawing',
  template: `<div #frame></div>`,
  styles: `
    :host {
      display: block;
      /* nothing of the drawing gets out of its frame */
      contain: paint;
    }
  `,
})
export class CoachDrawing {
  /** SVG from the operator. */
  readonly drawing = input.required<string>();

  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');
  readonly root = computed(() => {
    const frame = this.frame().nativeElement;
    return frame.shadowRoot ?? frame.attachShadow({ mode: 'open' });
  });

  constructor() {
    effect(() => {
      this.root().innerHTML = `${makeSafe(this.drawing())}<style>${seatStyles}</style>`;
    });
  }
}
