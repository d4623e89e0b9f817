import type { Edit, Owner, RecordName } from './edit.ts';
import type { RecordKind } from './kinds.ts';
import { isOfMissing, type Path, type Value, valueAt } from './record-path.ts';
import type { RecordViews } from './record-views.ts';

/** So often a run may have been split while somebody had no connection. */
const MOST_STEPS = 5;

/** Finds again what stood in a record: whoever splits a run takes its last laps to the next. */
export class SplitRecords {
  readonly #kinds: Record<string, RecordKind>;
  readonly #views: RecordViews;
  readonly #read: (of: RecordName & Owner) => Promise<unknown>;

  constructor(
    kinds: Record<string, RecordKind>,
    views: RecordViews,
    read: (of: RecordName & Owner) => Promise<unknown>,
  ) {
    this.#kinds = kinds;
    this.#views = views;
    this.#read = read;
  }

  /** Is an edit for something that this state of its record doesn't hold any more? */
  hasMoved = ({ kind, path }: Edit, record: Value) => !!this.#kinds[kind].nextOf && isOfMissing(record, path);

  /** The records to which it may have gone, one after the other, each as it is now. */
  async *nextOf(of: RecordName & Owner) {
    let id: string | null | undefined = of.id;
    for (let steps = 0; steps < MOST_STEPS; steps++) {
      const record = this.#views.server({ ...of, id });
      id = record && this.#kinds[of.kind].nextOf?.(record);
      if (!id) return;
      await this.#read({ ...of, id });
      yield id;
    }
  }

  /** In which record the one at `path` of this stands by now. If it is nowhere, in this. */
  async homeOf(of: RecordName & Owner, path: Path): Promise<string> {
    const isIn = (id: string) => !!valueAt(this.#views.server({ ...of, id }), path);
    if (isIn(of.id)) return of.id;
    for await (const id of this.nextOf(of)) if (isIn(id)) return id;
    return of.id;
  }
}
