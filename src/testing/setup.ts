import { IDBFactory } from 'fake-indexeddb';

// All test files run in one window: each begins with an empty device.
globalThis.indexedDB = new IDBFactory();
