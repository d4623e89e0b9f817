import { type QueryClient, replaceEqualDeep } from '@tanstack/react-query';
import { isPlainObject, mapValues, memoize } from 'es-toolkit';
import type { AnyOperation } from '../operation.ts';
import { pathsReadBy } from '../read-paths.ts';
import type { Placed, RecordName } from './edit.ts';
import type { RecordKind } from './kinds.ts';
import { type Fields, isSame, isSamePath, lay, nameOf, type Path, type Value, valueAt } from './record-path.ts';
import { LATE } from './waiting-times.ts';

/** A record as one query shows it; without `view` as the first of its kind does. */
export type ViewedRecord = RecordName & { readonly view?: string };

/** What is known of a record in one query beside what the cache shows. */
interface View {
  /** The server's own record, where the cache shows edits over it. */
  covered?: Fields;
  /** When a state was taken in last. */
  takenAt: number;
  /** The server's clock was set back since, so the date of this state says nothing beside newer ones. */
  isOfFormerClock?: boolean;
  /** Values that other queries have shown in a newer state than this one had, and the time of that state. */
  newer: readonly (readonly [Path, Value, updatedAt: string, takenAt: number])[];
}

const readers = memoize((read: AnyOperation) => memoize(pathsReadBy(read)));

/**
 * The records that the queue edits, as the server has them and as the cache shows them. Several queries may read one
 * record, each a part of it: what is typed shows in all that read the place, and what one has heard of it the others know.
 */
export class RecordViews {
  readonly #kinds: Record<string, RecordKind>;
  readonly #client: QueryClient;
  readonly #views = new Map<string, View>();

  constructor(kinds: Record<string, RecordKind>, client: QueryClient) {
    this.#kinds = kinds;
    this.#client = client;
  }

  viewOf({ kind, view }: ViewedRecord): string {
    const { views } = this.#kinds[kind];
    return view && view in views ? view : Object.keys(views)[0];
  }

  /** With which the record is read. */
  variablesOf({ kind, id }: RecordName): Fields {
    const { foundBy } = this.#kinds[kind];
    if (!foundBy) return { id };
    const values = id.split(' ');
    return Object.fromEntries(foundBy.map((name, i) => [name, values[i]]));
  }

  /** The server's record, as far as any query knows it. */
  server(of: RecordName): Fields | undefined {
    const known = this.#all(of)
      .map((one) => ({
        record: this.#serverIn(one),
        date: this.#dateOf(one) ?? '',
        takenAt: this.#stateOf(one).takenAt,
      }))
      .filter(({ record }) => record);
    if (known.length > 1) known.sort((a, b) => compare(a.date, b.date) || compare(a.takenAt, b.takenAt));
    return known.reduce<Fields | undefined>((all, { record }) => (all ? merged(all, record) : record), undefined);
  }

  /** Has any query read the place? */
  knows(of: RecordName & { readonly path: Path }): boolean {
    return this.#all(of).some((one) => this.shown(one) && this.reads(one, of.path));
  }

  /** Has a newer state come first? What comes much later has the date of a clock that was set back. */
  isOvertaken(of: ViewedRecord, { updatedAt }: Fields): boolean {
    return updatedAt < this.#dateOf(of) && performance.now() - this.#stateOf(of).takenAt < LATE;
  }

  /** Takes in a state of the server's record, or a part of it, with what else came in its answer. */
  take(of: ViewedRecord, answer: Fields) {
    const { field } = this.#kinds[of.kind];
    const record: Fields = answer[field];
    const before = this.#serverIn(of);
    const state = this.#stateOf(of);
    // What is left of an emptied cache may be of another server.
    if (!this.server(of)) for (const one of this.#all(of)) this.#stateOf(one).newer = [];
    const isOvertaken = this.isOvertaken(of, record);
    if (!isOvertaken) {
      if (record.updatedAt < this.#dateOf(of))
        for (const one of this.#all(of)) this.#stateOf(one).isOfFormerClock = true;
      state.isOfFormerClock = false;
      state.takenAt = performance.now();
    }
    state.newer = state.newer.filter(
      ([, , updatedAt, takenAt]) => updatedAt > record.updatedAt && performance.now() - takenAt < LATE,
    );
    const taken = isOvertaken ? { ...record, ...before } : { ...before, ...record };
    const now = state.newer.reduce<Fields>((record, [path, value]) => lay(record, path, value), taken);
    state.covered = replaceEqualDeep(before, now);
    if (!before) this.#client.setQueryData(this.#keyOf(of), { ...answer, [field]: state.covered });
  }

  /** The cache had let go of the record. What this machine kept of it may be newer than what was covered then. */
  find(of: ViewedRecord) {
    const state = this.#stateOf(of);
    if (this.shown(of)?.updatedAt > state.covered?.updatedAt) state.covered = undefined;
  }

  /** What stands at these places of the newest state is so in all queries. */
  share(of: RecordName, paths: readonly Path[]) {
    const all = this.#all(of);
    if (all.length < 2) return;
    const known = this.server(of);
    if (!known) return;
    for (const path of paths) {
      const readers = all.filter((one) => this.reads(one, path));
      const value = valueAt(known, path);
      // Another query may have a newer state, but says nothing of this place.
      const updatedAt = readers
        .map((one) => this.#dateOf(one) ?? '')
        .toSorted(compare)
        .at(-1);
      for (const one of readers) {
        const state = this.#stateOf(one);
        const record = this.#serverIn(one);
        if (this.#dateOf(one) >= updatedAt) continue;
        state.newer = [
          ...state.newer.filter(([other]) => !isSamePath(other, path)),
          [path, value, updatedAt, performance.now()],
        ];
        if (record && !isSame(valueAt(record, path), value)) state.covered = lay(record, path, value);
      }
    }
  }

  /** Shows the record with these values over it. With none, what the cache shows is the server's own again. */
  show(of: RecordName, placed: Placed) {
    const { field, tidy = (record: Fields) => record } = this.#kinds[of.kind];
    for (const one of this.#all(of)) {
      const record = this.#serverIn(one);
      const seen = placed.filter(([path]) => this.reads(one, path));
      const state = this.#stateOf(one);
      if (!record) {
        if (!seen.length) state.covered = undefined;
        continue;
      }
      state.covered = seen.length ? record : undefined;
      const laid = seen.length
        ? tidy(seen.reduce<Fields>((all, [path, value]) => lay(all, path, value), record))
        : record;
      const shown = this.shown(one);
      const next = seen.length ? replaceEqualDeep(shown, laid) : laid;
      if (next !== shown) this.#client.setQueryData<Fields>(this.#keyOf(one), (old) => ({ ...old, [field]: next }));
    }
  }

  /** The records that show something else than the server's own. */
  get covered(): RecordName[] {
    return [...this.#views].flatMap(([key, { covered }]) => (covered ? [JSON.parse(key)] : []));
  }

  /** In every query that reads such a record. */
  #all({ kind, id }: RecordName): ViewedRecord[] {
    return Object.keys(this.#kinds[kind].views).map((view) => ({ kind, id, view }));
  }

  /** A value that a query doesn't read must not turn up in its answer. */
  reads(of: ViewedRecord, path: Path): boolean {
    const { views, field } = this.#kinds[of.kind];
    if (Object.keys(views).length < 2) return true;
    return readers(views[this.viewOf(of)].read)(`${field}.${nameOf(path).replaceAll(/\[.+?\]/g, '')}`);
  }

  #keyOf(of: ViewedRecord) {
    return [this.viewOf(of), this.variablesOf(of)];
  }

  #stateOf(of: ViewedRecord): View {
    const key = JSON.stringify({ kind: of.kind, id: of.id, view: this.viewOf(of) });
    const state = this.#views.get(key) ?? { takenAt: Number.NEGATIVE_INFINITY, newer: [] };
    this.#views.set(key, state);
    return state;
  }

  /** The queries that show the record at the moment. */
  shownIn = (of: RecordName) => this.#all(of).filter((one) => this.shown(one));

  /** The record as the cache shows it. */
  shown(of: ViewedRecord): Fields | undefined {
    return this.#client.getQueryData<Fields>(this.#keyOf(of))?.[this.#kinds[of.kind].field];
  }

  #serverIn(of: ViewedRecord): Fields | undefined {
    const shown = this.shown(of);
    return shown && (this.#stateOf(of).covered ?? shown);
  }

  /** When the record was written, by the clock that the server has now. */
  #dateOf(of: ViewedRecord): Value {
    return this.#stateOf(of).isOfFormerClock ? '' : this.#serverIn(of)?.updatedAt;
  }
}

const compare = (a: string | number, b: string | number) => (a < b ? -1 : a > b ? 1 : 0);

/** Both parts of a record. Where they differ, the second is right. */
function merged(older: Value, newer: Value): Value {
  if (!isPlainObject(older) || !isPlainObject(newer)) return newer;
  const known = whole.get(older)?.get(newer);
  if (known) return known;
  const all = { ...older, ...mapValues(newer, (value, name) => merged(older[name], value)) };
  whole.set(older, (whole.get(older) ?? new WeakMap()).set(newer, all));
  return all;
}
const whole = new WeakMap<object, WeakMap<object, Fields>>();
