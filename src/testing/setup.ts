import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';

/** All test files run in one window, in any order: none may find what another has left. */

globalThis.indexedDB = new IDBFactory();

afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// A pretended date has the real `Date` class among its fields. The store, which freezes whatever it holds, would
// freeze that too, and no later test could pretend a time.
const { getOwnPropertyNames } = Object;
if (getOwnPropertyNames.name !== 'fieldsOf') {
  Object.getOwnPropertyNames = function fieldsOf(target: object): string[] {
    return target instanceof Date ? [] : getOwnPropertyNames(target);
  };
}
