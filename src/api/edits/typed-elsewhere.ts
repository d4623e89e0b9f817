import { fromStored, type QueuedEdit, type StoredEdit } from './edit.ts';
import { isSameAt, type Value } from './record-path.ts';
import { CARRIED } from './waiting-times.ts';

interface Heard {
  latest: StoredEdit;
  /** By this window's own clock, when that was heard of. */
  heardAt: number;
  values: readonly Value[];
}

/** So many values of one field are remembered: one of them may stand on the server when another is sent. */
const LAST = 10;

const keyOf = ({ server, person, kind, id, path }: QueuedEdit) =>
  JSON.stringify([server, person, kind, id, path.join('.')]);
/** The same place in all records. */
const placeOf = (edit: QueuedEdit) => keyOf({ ...edit, id: '' });

/**
 * What people type in the other windows of this machine, and in earlier records that pass it on. Without a connection no
 * server tells of it.
 */
export class TypedElsewhere {
  readonly #heard = new Map<string, Heard>();
  readonly #passedOn = new Map<string, readonly { id: string; value: Value; at: number }[]>();

  take(edits: readonly StoredEdit[]) {
    for (const latest of edits) {
      if (latest.isReplaced || latest.isDraft) continue;
      const edit = fromStored(latest, 0);
      const { typedAt, value } = edit;
      const key = keyOf(edit);
      const before = this.#heard.get(key);
      const values = before?.values.includes(value) ? before.values : [...(before?.values ?? []), value].slice(-LAST);
      if (edit.isForwarded) this.passOn(edit);
      const isLatest = !before || typedAt > before.latest.typedAt;
      this.#heard.set(key, { ...(isLatest ? { latest, heardAt: performance.now() } : before), values });
    }
  }

  /** What the same person has typed at this place since. Of two clocks one may have been corrected. */
  since(edit: QueuedEdit): StoredEdit | undefined {
    const heard = this.#heard.get(keyOf(edit));
    const isLater = !!heard && heard.latest.typedAt > edit.typedAt && heard.heardAt > (edit.begunAt ?? 0);
    return isLater ? heard.latest : undefined;
  }

  /** All that was chosen with it, as far as it is still the latest at its place. */
  together = (edit: StoredEdit): StoredEdit[] =>
    edit.choice
      ? [...this.#heard.values()].flatMap(({ latest }) => (latest.choice === edit.choice ? latest : []))
      : [edit];

  /** The server carries this one on to later records. */
  passOn(edit: QueuedEdit) {
    const { id, value } = edit;
    this.#passedOn.set(placeOf(edit), [...this.#passedOnTo(edit), { id, value, at: performance.now() }]);
  }

  /** Has this come to the place of an edit since the same person typed it in an earlier record? */
  hasPassedOn = (edit: QueuedEdit, value: Value): boolean =>
    this.#passedOnTo(edit).some((one) => one.id !== edit.id && isSameAt(edit.path, one.value, value));

  #passedOnTo = (edit: QueuedEdit) =>
    (this.#passedOn.get(placeOf(edit)) ?? []).filter(({ at }) => performance.now() - at < CARRIED);

  /** Is this what the same person has typed at the place of an edit? */
  has(edit: QueuedEdit, value: Value): boolean {
    return !!this.#heard.get(keyOf(edit))?.values.some((one) => isSameAt(edit.path, one, value));
  }
}
