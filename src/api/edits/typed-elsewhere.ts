import { fromStored, type QueuedEdit, type StoredEdit } from './edit.ts';
import { isSameAt, type Value } from './record-path.ts';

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

/** What people type in the other windows of this machine. Without a connection no server tells of it. */
export class TypedElsewhere {
  readonly #heard = new Map<string, Heard>();

  take(edits: readonly StoredEdit[]) {
    for (const latest of edits) {
      if (latest.isReplaced || latest.isDraft) continue;
      const edit = fromStored(latest, 0);
      const { typedAt, value } = edit;
      const key = keyOf(edit);
      const before = this.#heard.get(key);
      const values = before?.values.includes(value) ? before.values : [...(before?.values ?? []), value].slice(-LAST);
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

  /** Is this what the same person has typed at the place of an edit? */
  has(edit: QueuedEdit, value: Value): boolean {
    return !!this.#heard.get(keyOf(edit))?.values.some((one) => isSameAt(edit.path, one, value));
  }
}
