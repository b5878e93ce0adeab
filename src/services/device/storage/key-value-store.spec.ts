/*
 * Runs the store on IndexedDB and breaks single browser functions to see what it keeps in memory.
 * A second KeyValueStore knows nothing of the first one's memory, so it reads what the database
 * really holds; comparing the two tells a written change from one that is only remembered.
 */
import { KeyValueStore } from './key-value-store';

describe('KeyValueStore', () => {
  it('applies writes of one key in the order in which they were issued', async () => {
    const store = new KeyValueStore();
    const writes = [1, 2, 3].map((value) => store.set('counter', { value }));
    // Asked while the three writes are still pending: the value comes from the remembered changes,
    // where the last set has left 3.
    const readBetween = store.get('counter');
    await Promise.all([...writes, store.remove('counter'), store.set('counter', { value: 4 })]);

    expect(await readBetween).toEqual({ value: 3 });
    expect(await store.get('counter')).toEqual({ value: 4 });
    expect(await store.get('never written')).toBeNull();
    expect(await store.keys()).toEqual(['counter']);
  });

  const refuse = (owner: object, method: string) =>
    vi.spyOn(owner as Record<string, () => void>, method).mockImplementation(() => {
      throw new DOMException('Not now', 'UnknownError');
    });

  it('goes on from memory while the storage is full, and writes again as soon as it can', async () => {
    const store = new KeyValueStore();
    await store.set('old', 1);
    const faults = [refuse(IDBObjectStore.prototype, 'put'), refuse(IDBObjectStore.prototype, 'delete')];
    // All three fail in the database. Memory then holds 2 for "new" and a removal for "old", which
    // hides the stored 1 from get and keys.
    await Promise.all([store.set('new', { value: 2 }), store.set('old', 2), store.remove('old')]);
    expect([await store.get('new'), await store.get('old'), await store.keys()]).toEqual([{ value: 2 }, null, ['new']]);
    expect(await new KeyValueStore().get('old')).toBe(1);

    faults.forEach((fault) => fault.mockRestore());
    await store.set('new', { value: 3 });
    expect(await new KeyValueStore().get('new')).toEqual({ value: 3 });
  });

  it('goes on from memory when the device breaks a write off without a reason', async () => {
    const store = new KeyValueStore();
    await store.set('a', 1);
    const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore) {
      // An abort called by hand leaves the transaction's error null, so the write is rejected with
      // null and not with an Error.
      this.transaction.abort();
      return {} as IDBRequest<IDBValidKey>;
    });
    await store.set('a', 2);
    put.mockRestore();
    expect([await store.get('a'), await new KeyValueStore().get('a')]).toEqual([2, 1]);
  });

  it('leaves alone what it could not read: it may be good at the next launch', async () => {
    await new KeyValueStore().set('session', 'kept');
    const open = refuse(indexedDB, 'open');
    const store = new KeyValueStore();
    expect([await store.get('session'), await store.keys()]).toEqual([null, []]);
    open.mockRestore();
    // The failed read has marked the key, so this value stays in memory and "kept" survives until
    // remove, which does reach the database.
    await store.set('session', 'default');
    expect(await store.get('session')).toBe('default');
    expect(await new KeyValueStore().get('session')).toBe('kept');
    await store.remove('session');
    expect(await new KeyValueStore().get('session')).toBeNull();
  });

  it('gives a database without its store one, also beside another tab', async () => {
    await new Promise<void>((resolve) => {
      // Opened with neither a version nor an upgrade handler, a database that does not exist yet
      // gets version 1 and no store; adding one takes version 2.
      const request = indexedDB.open('__tirvoDB');
      request.onsuccess = () => resolve(request.result.close());
    });
    const [store, otherTab] = [new KeyValueStore(), new KeyValueStore()];
    await Promise.all([store.set('a', 1), otherTab.set('b', 2)]);
    expect(await store.keys()).toEqual(['a', 'b']);
  });

  it('opens a database again that the phone has closed without a word', async () => {
    const open = vi.spyOn(indexedDB, 'open');
    const store = new KeyValueStore();
    await store.set('a', 1);
    // A close called by the program fires no close event, so the store holds the dead connection
    // until its next transaction fails, and then opens a new one.
    (open.mock.results[0].value as IDBOpenDBRequest).result.close();
    expect(await store.get('a')).toBe(1);
    await store.set('a', 2);
    expect(await new KeyValueStore().get('a')).toBe(2);
  });

  it('refuses what nobody can store', async () => {
    await expect(new KeyValueStore().set('any', () => 1)).rejects.toMatchObject({ name: 'StorageFailure' });
  });
});
