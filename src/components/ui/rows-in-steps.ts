import { afterRenderEffect, computed, linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import { afterPaint } from '~/services/ui/after-paint';

/**
 * A long list that is drawn a few rows at a time: the first ones are on screen before the others are made, and a tap
 * in between is answered. With `first` at 0 even these wait until the screen has changed. A list that shares rows with
 * the one before, as after a filter, stays as far as it was drawn.
 */
export function rowsInSteps<Row>(
  list: Signal<readonly Row[]>,
  step: number,
  keyOf: (row: Row) => unknown,
  first = step,
): Signal<readonly Row[]> {
  const count = linkedSignal<readonly Row[], number>({
    source: list,
    computation: (rows, before) => {
      const known = new Set(before?.source.map(keyOf));
      return before && rows.some((row) => known.has(keyOf(row))) ? before.value : first;
    },
  });
  afterRenderEffect((onCleanup) => {
    if (count() < list().length) onCleanup(afterPaint(() => count.update((before) => before + step)));
  });
  return computed(() => list().slice(0, count()));
}
