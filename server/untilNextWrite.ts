import type { Store } from './store.ts';

interface Known {
  at: number;
  values: Map<string, unknown>;
}

const knownOf = new WeakMap<Store, Known>();

/** Works something out once, and again after the next write. Hundreds of parts are asked for at once and share a lot. */
export function untilNextWrite<Value>(store: Store, key: string, workOut: () => Value): Value {
  let known = knownOf.get(store);
  if (known?.at !== store.writes) {
    known = { at: store.writes, values: new Map() };
    knownOf.set(store, known);
  }
  const before = known.values.get(key);
  if (before !== undefined) return before as Value;
  const value = workOut();
  known.values.set(key, value);
  return value;
}
