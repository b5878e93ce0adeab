import { Component, computed, input } from '@angular/core';

/** One piece for each coupon of a pack of trips; what is left of them is filled. The figures stand beside it. */
@Component({
  selector: 'coupon-bar',
  template: `<span [style.inline-size.%]="percentLeft()"></span>`,
  host: { 'aria-hidden': 'true', '[style.--all]': 'total()' },
  styles: `
    :host {
      display: block;
      block-size: 6px;
      border-radius: var(--tv-radius-full);
      background: var(--tv-selected);
      mask: linear-gradient(90deg, #000 calc(100% - 3px), transparent 0) 0 0 / calc((100% + 3px) / var(--all)) 100%;
      overflow: clip;
    }
    span {
      display: block;
      block-size: 100%;
      background: var(--ion-color-primary);
    }
  `,
})
export class CouponBar {
  /** As the back end writes it. */
  readonly all = input.required<number | string>();
  /** All, unless given. */
  readonly left = input<number>();

  protected readonly total = computed(() => Math.max(1, Number(this.all()) || 0));
  protected readonly percentLeft = computed(() => (100 * (this.left() ?? this.total())) / this.total());
}
