import type { Stored } from './store.ts';

/** Something that was worked out of records, until one of them is written. */
export class Outcome {
  isOld = true;
  /** What was worked out of this in turn. */
  readonly users = new Set<Outcome>();

  expire() {
    if (this.isOld) return;
    this.isOld = true;
    expire(this.users);
  }
}

function expire(outcomes: Set<Outcome> | undefined) {
  if (!outcomes?.size) return;
  const all = [...outcomes];
  outcomes.clear();
  for (const outcome of all) outcome.expire();
}

/** What was worked out of the records of one collection. */
export class Readers {
  /** It looked through all of them. */
  readonly ofAll = new Set<Outcome>();
  /** Field -> value -> what looked for the records that have it. */
  readonly #byField = new Map<string, Map<unknown, Set<Outcome>>>();

  of(field: string, value: unknown): Set<Outcome> {
    const byValue = this.#byField.get(field) ?? new Map<unknown, Set<Outcome>>();
    this.#byField.set(field, byValue);
    const readers = byValue.get(value) ?? new Set<Outcome>();
    byValue.set(value, readers);
    return readers;
  }

  /** A record was written: those that had found it before, and those that find it now, are old. */
  expire(before: Stored | undefined, after: Stored | undefined) {
    expire(this.ofAll);
    for (const [field, byValue] of this.#byField)
      for (const record of [before, after]) if (record) expire(byValue.get(record[field]));
  }
}
