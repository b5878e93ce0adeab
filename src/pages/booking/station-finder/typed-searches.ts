import type { Observable } from 'rxjs';
import { debounceTime, distinctUntilChanged, filter, identity, map, startWith } from 'rxjs';
import { FlowContext } from '~/models/reference/flow-context';

const PAUSE_IN_TYPING_MSEC = 300;
const LEAST_LETTERS = 2;

/** The texts to search for. Only the booking flow, which has the longest list, does not begin with all of it. */
export function typedSearches(typed: Observable<string>, context: FlowContext): Observable<string> {
  const canListAll = context !== FlowContext.BOOKING;
  return typed.pipe(
    map((text) => text.trim()),
    debounceTime(PAUSE_IN_TYPING_MSEC),
    canListAll ? startWith('') : identity,
    filter((text) => text.length >= LEAST_LETTERS || (canListAll && text === '')),
    distinctUntilChanged(),
  );
}
