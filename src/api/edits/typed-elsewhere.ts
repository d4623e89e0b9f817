import { fromStored, type QueuedEdit, type StoredEdit } from './edit.ts';
import { isSameAt, type Value } from './record-path.ts';

interface Heard {
  /** Of the latest, by the machine's clock; and by this window's own, when it was heard of. */
  typedAt: number;
  heardAt: number;
  values: readonly Value[];
}

/** So many values of one field are remembered: one of them may stand on the server when another is sent. */
const LAST = 10;

const keyOf = ({ server, person, kind, id, path }: QueuedEdit) =>
  JSON.stringify([server, person, kind, id, path.join('.')]);

/** What people type in the other windows of this machine. Without a connection no server tells of it. */
export class TypedElsewhere {
  readonly #heard = new Map<string, Heard>();

  take(edits: readonly StoredEdit[]) {
    for (const edit of edits.map((one) => fromStored(one, 0))) {
      const { typedAt, value } = edit;
      const key = keyOf(edit);
      const before = this.#heard.get(key);
      const values = before?.values.includes(value) ? before.values : [...(before?.values ?? []), value].slice(-LAST);
      const isLatest = !before || typedAt > before.typedAt;
      this.#heard.set(key, { ...(isLatest ? { typedAt, heardAt: performance.now() } : before), values });
    }
  }

  /** Has the same person typed another value at this place since? Of two clocks one may have been corrected. */
  isNewerThan(edit: QueuedEdit): boolean {
    const heard = this.#heard.get(keyOf(edit));
    return !!heard && heard.typedAt > edit.typedAt && heard.heardAt > (edit.begunAt ?? 0);
  }

  /** Is this what the same person has typed at the place of an edit? */
  has(edit: QueuedEdit, value: Value): boolean {
    return !!this.#heard.get(keyOf(edit))?.values.some((one) => isSameAt(edit.path, one, value));
  }
}
