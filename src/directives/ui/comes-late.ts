import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { OverlayWatch } from '~/services/ui/overlays/overlay-watch';

/**
 * For what fills its place when the page is in use already: it moves what stands below, and a tap that was meant for
 * that is ignored.
 */
@Directive({ selector: '[comesLate]', host: { style: 'display: block' } })
export class ComesLate {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const overlayWatch = inject(OverlayWatch);
    let height = 0;
    const growth = new ResizeObserver(() => {
      // Under another page it has no height at all.
      if (!element.offsetParent) return;
      if (height === 0 && element.offsetHeight > 0) overlayWatch.ignoreTaps();
      height = element.offsetHeight;
      element.classList.toggle('has-come', height > 0);
    });
    growth.observe(element);
    inject(DestroyRef).onDestroy(() => growth.disconnect());
  }
}
