import { inject, linkedSignal } from '@angular/core';
import type { Signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { StackView } from './stack-view';

/**
 * A value of the store for a page and the parts in it: followed while the page is shown, kept as it was while another
 * page covers it. `protected readonly route = whileShown(storeRoute);`
 */
export function whileShown<Value>(selector: (state: object) => Value): Signal<Value> {
  const latest = inject(Store<object>).selectSignal(selector);
  return linkedSignal<boolean, Value>({
    source: inject(StackView).shown,
    computation: (shown, before) => (shown || !before ? latest() : before.value),
  }).asReadonly();
}
