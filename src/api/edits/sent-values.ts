import { isSameOwner, isSameRecord, type Owner, type Placed, type QueuedEdit, type RecordName } from './edit.ts';
import { isEntry, isSamePath, recordOf, type Value, valueAt, wholeOf } from './record-path.ts';
import { LATE } from './waiting-times.ts';

interface Sent {
  readonly edit: QueuedEdit;
  /** Its value, with what followed from it. */
  readonly placed: Placed;
  readonly at: number;
  /** The list or map that was sent for its sake. */
  readonly whole?: Value;
}

/** What this window has sent lately: the server may hold it, whatever the cache shows. */
export class SentValues {
  #all: readonly Sent[] = [];

  add(edit: QueuedEdit, placed: Placed) {
    this.#all = [...this.#all, { edit, placed, at: performance.now(), whole: edit.heldIn }];
  }

  of = (record: RecordName & Owner): readonly Sent[] =>
    this.#all.filter(({ edit }) => isSameRecord(edit, record) && isSameOwner(edit, record));

  /** What may have come to the place of an edit with another entry of the same list or map, as that was then. */
  aroundIn(edit: QueuedEdit): Placed {
    const place = wholeOf(edit.path);
    return this.of(edit).flatMap(({ edit: { path }, whole }) =>
      isEntry(path) && isSamePath(wholeOf(path), place)
        ? [[edit.path, valueAt(recordOf(place, whole), edit.path)] as const]
        : [],
    );
  }

  /** The newest state of the record is here, and what was sent long before it is in there or never will be. */
  forgetOld(record: RecordName) {
    const isOver = ({ edit, at }: Sent) => isSameRecord(edit, record) && at < performance.now() - LATE;
    if (this.#all.some(isOver)) this.#all = this.#all.filter((one) => !isOver(one));
  }
}
