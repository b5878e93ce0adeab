import { Component, computed, input } from '@angular/core';

/**
 * Stands in for a list that loads: holds its place at once, shows after 250 ms. Give it the height of the real rows
 * in rem, so that nothing jumps when they come.
 */
@Component({
  selector: 'tv-skeleton',
  template: `
    @for (row of list(); track row) {
      <div class="tv-skeleton-row" [style.block-size.rem]="height()"></div>
    }
  `,
  host: { 'aria-hidden': 'true', '[class.tv-skeleton-cards]': 'cards()' },
})
export class TvSkeleton {
  readonly rows = input(3);
  readonly height = input(4);
  /** separate cards instead of the rows of one list */
  readonly cards = input(false);

  protected readonly list = computed(() => Array.from({ length: this.rows() }, (_, index) => index));
}
