import { Injectable } from '@angular/core';
import { createStore, del, get, keys, set } from 'idb-keyval';

/** The device's storage is full, switched off or broken: nothing was read or written. */
export class StorageFailure extends Error {
  override readonly name = 'StorageFailure';

  constructor(operation: string, cause: unknown) {
    super(`The device's storage failed to ${operation}: ${String(cause)}`, { cause });
  }
}

/**
 * Everything that the app keeps on the device, as JSON-like values under short keys.
 * Writes of one key are applied in the order in which they are issued. Every operation fails with a `StorageFailure`.
 */
@Injectable({ providedIn: 'root' })
export class KeyValueStore {
  private readonly store = createStore('__tirvoDB', 'records');

  /** A key that was never written gives null. */
  async get<T>(key: string): Promise<T | null> {
    return (await guarded(`read "${key}"`, () => get<T>(key, this.store))) ?? null;
  }

  set(key: string, value: unknown): Promise<void> {
    return guarded(`write "${key}"`, () => set(key, value, this.store));
  }

  remove(key: string): Promise<void> {
    return guarded(`remove "${key}"`, () => del(key, this.store));
  }

  keys(): Promise<string[]> {
    return guarded('list its keys', () => keys<string>(this.store));
  }
}

async function guarded<T>(operation: string, run: () => Promise<T>): Promise<T> {
  try {
    return await run();
  } catch (cause) {
    throw new StorageFailure(operation, cause);
  }
}
