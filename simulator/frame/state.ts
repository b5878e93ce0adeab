/** Names one piece of state and makes its first value. A service keeps its own slots to itself. */
export class Slot<T> {
  constructor(readonly create: () => T) {}
}

/**
 * What services remember: about a session, an account or the whole operator. Each service adds its own
 * slots, so that a new one changes nothing here.
 */
export class State {
  readonly #values = new Map<unknown, unknown>();

  of<T>(slot: Slot<T>): T {
    if (!this.#values.has(slot)) this.#values.set(slot, slot.create());
    return this.#values.get(slot) as T;
  }

  set<T>(slot: Slot<T>, value: T): void {
    this.#values.set(slot, value);
  }

  clear(): void {
    this.#values.clear();
  }
}
