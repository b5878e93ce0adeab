import { Injectable } from '@angular/core';
import { del, get, keys, promisifyRequest, set } from 'idb-keyval';
import type { UseStore } from 'idb-keyval';

const DATABASE = '__tirvoDB';
const STORE = 'records';

/** The value is none that can be stored. */
export class StorageFailure extends Error {
  override readonly name = 'StorageFailure';

  constructor(operation: string, cause: unknown) {
    super(`The device's storage failed to ${operation}: ${String(cause)}`, { cause });
  }
}

/**
 * Everything that the app keeps on the device, as JSON-like values under short keys. Writes of one key are applied in
 * the order in which they are issued. A storage that is full, switched off or broken stops nobody: what it does not
 * take is kept in memory, and lost when the app is closed.
 */
@Injectable({ providedIn: 'root' })
export class KeyValueStore {
  private readonly store = openStore();
  /** The changes that the device has not taken, or not yet. The value of a removed key is undefined. */
  private readonly changes = new Map<string, { readonly value: unknown }>();
  /** What could not be read may still be good at the next launch: it is not overwritten, only removed on demand. */
  private readonly unread = new Set<string>();

  /** A key that was never written gives null. */
  async get<T>(key: string): Promise<T | null> {
    const change = this.changes.get(key);
    if (change) return (structuredClone(change.value) as T | undefined) ?? null;
    try {
      return (await get<T>(key, this.store)) ?? null;
    } catch (cause) {
      warn(`read "${key}"`, cause);
      this.unread.add(key);
      return null;
    }
  }

  set(key: string, value: unknown): Promise<void> {
    if (!this.unread.has(key)) return this.change(key, value, () => set(key, value, this.store));
    this.changes.set(key, { value });
    return Promise.resolve();
  }

  remove(key: string): Promise<void> {
    return this.change(key, undefined, () => del(key, this.store));
  }

  async keys(): Promise<string[]> {
    const stored = await keys<string>(this.store).catch((cause: unknown) => {
      warn('list its keys', cause);
      return [];
    });
    const isThere = (key: string) => !this.changes.has(key) || this.changes.get(key)?.value !== undefined;
    return [...new Set([...stored, ...this.changes.keys()])].filter(isThere);
  }

  private async change(key: string, value: unknown, apply: () => Promise<void>): Promise<void> {
    const change = { value };
    this.changes.set(key, change);
    try {
      await apply();
    } catch (cause) {
      // A write that the device breaks off has no reason.
      if ((cause as Error | null)?.name === 'DataCloneError') throw new StorageFailure(`write "${key}"`, cause);
      warn(`write "${key}"`, cause);
      return;
    }
    if (this.changes.get(key) === change) this.changes.delete(key);
  }
}

/** Opens the database at the first use, and again when the browser has closed it. */
function openStore(): UseStore {
  let opening: Promise<IDBDatabase> | undefined;
  const forget = () => (opening = undefined);

  const open = async (version?: number): Promise<IDBDatabase> => {
    const request = indexedDB.open(DATABASE, version);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    const database = await promisifyRequest(request);
    const close = () => {
      database.close();
      forget();
    };
    database.onclose = forget;
    // Another tab is giving the database its store.
    database.onversionchange = close;
    if (database.objectStoreNames.contains(STORE)) return database;
    database.close();
    return open(database.version + 1);
  };

  const begin = async (mode: IDBTransactionMode): Promise<IDBObjectStore> => {
    opening ??= open();
    try {
      return (await opening).transaction(STORE, mode).objectStore(STORE);
    } catch (failure) {
      forget();
      throw failure;
    }
  };

  // After a long pause some phones have closed it without a word: the first attempt notices.
  return async (mode, callback) => callback(await begin(mode).catch(() => begin(mode)));
}

function warn(operation: string, cause: unknown): void {
  console.warn(`The device's storage failed to ${operation}; the app goes on from memory`, cause);
}
