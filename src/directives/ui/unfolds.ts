import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import { bringIntoView } from '~/services/ui/bring-into-view';

/**
 * For a part that appears when its block is opened: it comes into view with the top of the block, clear of the footer.
 *
 *     @if (isOpen()) {
 *       <itinerary unfolds [datasource]="journey()" />
 *     }
 */
@Directive({ selector: '[unfolds]' })
export class UnfoldsDirective {
  constructor() {
    const part = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender({ read: () => bringIntoView(part) });
  }
}
