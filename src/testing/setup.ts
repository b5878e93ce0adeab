import 'fake-indexeddb/auto';

// A pretended date has the real `Date` class among its fields. The store, which freezes whatever it holds, would
// freeze that too, and no later test could pretend a time.
const { getOwnPropertyNames } = Object;
Object.getOwnPropertyNames = (target: object): string[] => (target instanceof Date ? [] : getOwnPropertyNames(target));
