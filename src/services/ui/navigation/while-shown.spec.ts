import { effect } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { createAction, createReducer, createSelector, on, provideStore, Store } from '@ngrx/store';
import { StackView } from './stack-view';
import { whileShown } from './while-shown';

const add = createAction('add');
const state = {
  count: createReducer(
    0,
    on(add, (count) => count + 1),
  ),
};
const doubled = createSelector(
  (root: object) => (root as { count: number }).count,
  (count) => count * 2,
);

describe('whileShown', () => {
  it('keeps the value while another page covers the own one, without a sign of the changes meanwhile', () => {
    const view = new StackView('TestPage', class {}, undefined);
    TestBed.configureTestingModule({ providers: [provideStore(state), { provide: StackView, useValue: view }] });
    const store = TestBed.inject(Store);
    const seen: number[] = [];
    const step = (change: () => void): void => {
      change();
      TestBed.tick();
    };

    step(() =>
      TestBed.runInInjectionContext(() => {
        const value = whileShown(doubled);
        effect(() => void seen.push(value()));
      }),
    );
    step(() => view.enter());
    step(() => store.dispatch(add()));
    step(() => view.leave());
    step(() => store.dispatch(add()));
    step(() => store.dispatch(add()));
    expect(seen).toEqual([0, 2]);

    step(() => view.enter());
    step(() => store.dispatch(add()));
    expect(seen).toEqual([0, 2, 6, 8]);
  });
});
