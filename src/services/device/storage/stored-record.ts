import { signal } from '@angular/core';
import { isSameKind } from '~/models/common/is-same-kind';
import type { StorageKey } from '~/models/device/storage-key';
import type { KeyValueStore } from './key-value-store';

/**
 * Keeps one record under one key of the storage, and in memory once it has been loaded.
 * The record in memory is replaced at every change, never changed in place, and keeps a change whose write failed.
 */
export abstract class StoredRecord<T extends object> {
  protected abstract readonly LOCAL_KEY: StorageKey;
  /** What the readers of a field need, where its default does not show it. */
  protected readonly examples?: Readonly<Partial<Record<keyof T, unknown>>>;

  private readonly data = signal<T | undefined>(undefined);
  /** The record in memory, for views that follow it; undefined before `load`. */
  readonly current = this.data.asReadonly();

  constructor(
    protected readonly storage: KeyValueStore,
    protected readonly defaults: T,
  ) {}

  get currentData(): T | undefined {
    return this.data();
  }

  /**
   * Reads the record. Fields that an older release did not know yet, or kept in another form, take their defaults;
   * nested records stay as they are. A record that its readers cannot use is given up as a whole.
   */
  async load(): Promise<T> {
    const stored: unknown = await this.read();
    const fields = isSameKind(stored, {}) ? Object.entries(stored as T) : [];
    const readable = fields.filter(([field, value]) => this.isReadable(field as keyof T, value));
    const record = { ...structuredClone(this.defaults), ...(Object.fromEntries(readable) as Partial<T>) };
    this.data.set(record);
    if (!this.isUsable()) return this.replace(structuredClone(this.defaults));
    // Some records are long, and the start waits for the storage: what is whole is not written again.
    if (readable.length < Object.keys(record).length) await this.write(record);
    return record;
  }

  /** A nested record among the fields replaces the old one whole. */
  async merge(fields: Partial<T>): Promise<void> {
    await this.replace({ ...this.loaded(), ...fields });
  }

  setValue<K extends keyof T>(field: K, value: T[K]): Promise<void> {
    return this.merge({ [field]: value } as unknown as Partial<T>);
  }

  /** The field as it is stored, whatever the record in memory says. */
  async getValue<K extends keyof T>(field: K): Promise<T[K] | undefined> {
    return (await this.read())?.[field];
  }

  async mergeDefaults(defaults: Partial<T>): Promise<T> {
    return this.replace({ ...structuredClone(defaults), ...this.loaded() });
  }

  async save(): Promise<void> {
    await this.write(this.loaded());
  }

  /** Stores another record; the one in memory stays. */
  async setAll(record: T): Promise<T> {
    await this.write(record);
    return record;
  }

  /** The only way from the storage, for records that are kept in another form. */
  protected read(): Promise<T | null> {
    return this.storage.get<T>(this.LOCAL_KEY);
  }

  /** The only way to the storage, for records that must not be stored whole. */
  protected write(record: T): Promise<void> {
    return this.storage.set(this.LOCAL_KEY, record);
  }

  /**
   * Reads the loaded record as its readers will, for those that `examples` cannot speak for. One that makes this fail would
   * stop every start, and the operator, who has it whole, would not send it again.
   */
  protected rehearse(): void {}

  /** The record in memory, for changes: they need one that has been loaded. */
  protected loaded(): T {
    const record = this.data();
    if (!record) throw new Error(`The record "${this.LOCAL_KEY}" is used before it has been loaded`);
    return record;
  }

  private isUsable(): boolean {
    try {
      this.rehearse();
      return true;
    } catch {
      return false;
    }
  }

  private isReadable(field: keyof T, value: unknown): boolean {
    if (!(field in this.defaults)) return true;
    const standard = this.defaults[field];
    if (value === null) return standard === null || typeof standard !== 'object';
    const example = this.examples?.[field] ?? standard;
    return example === null || isSameKind(value, example);
  }

  private async replace(record: T): Promise<T> {
    this.data.set(record);
    await this.write(record);
    return record;
  }
}
