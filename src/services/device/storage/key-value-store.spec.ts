import { IDBFactory } from 'fake-indexeddb';
import { KeyValueStore, StorageFailure } from './key-value-store';

describe('KeyValueStore', () => {
  beforeEach(() => (indexedDB = new IDBFactory()));

  it('applies writes of one key in the order in which they were issued', async () => {
    const store = new KeyValueStore();
    const writes = [1, 2, 3].map((value) => store.set('counter', { value }));
    const readBetween = store.get('counter');
    await Promise.all([...writes, store.remove('counter'), store.set('counter', { value: 4 })]);

    expect(await readBetween).toEqual({ value: 3 });
    expect(await store.get('counter')).toEqual({ value: 4 });
    expect(await store.get('never written')).toBeNull();
    expect(await store.keys()).toEqual(['counter']);
  });

  it('reports a storage that is full or refused, and keeps working afterwards', async () => {
    const store = new KeyValueStore();
    const full = new DOMException('No space left', 'QuotaExceededError');
    const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw full;
    });
    await expect(store.set('big', 'value')).rejects.toMatchObject({ name: 'StorageFailure', cause: full });
    put.mockRestore();

    const open = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
      throw new DOMException('Storage is switched off', 'SecurityError');
    });
    const refused = new KeyValueStore();
    await expect(refused.get('any')).rejects.toBeInstanceOf(StorageFailure);
    open.mockRestore();

    await refused.set('any', 'value');
    expect(await store.get('any')).toBe('value');
  });
});
