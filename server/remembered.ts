import { Outcome } from './outcomes.ts';
import type { Store } from './store.ts';

/** What was worked out of the store's records, and is again after a write to one that it has read. */
export class Remembered<Value> extends Outcome {
  readonly #store: Store;
  readonly #workOut: (before?: Value) => Value;
  #value: Value | undefined;

  constructor(store: Store, workOut: (before?: Value) => Value) {
    super();
    this.#store = store;
    this.#workOut = workOut;
  }

  get value(): Value {
    if (this.isOld) this.#value = this.#store.watch(this, () => this.#workOut(this.#value));
    this.#store.note(this);
    return this.#value as Value;
  }
}

/** Always the same for the same two ids. What was worked out `before` may save some work. */
export function remembered<Value>(workOut: (store: Store, by: string, id: string, before?: Value) => Value) {
  const known = new WeakMap<Store, Map<string, Map<string, Remembered<Value>>>>();
  return (store: Store, by: string, id: string): Remembered<Value> => {
    const before = known.get(store)?.get(by)?.get(id);
    if (before) return before;
    const outcome = new Remembered<Value>(store, (before) => workOut(store, by, id, before));
    const ofStore = known.get(store) ?? new Map<string, Map<string, Remembered<Value>>>();
    known.set(store, ofStore.set(by, (ofStore.get(by) ?? new Map<string, Remembered<Value>>()).set(id, outcome)));
    return outcome;
  };
}
