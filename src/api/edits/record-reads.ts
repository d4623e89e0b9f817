import { isSameRecord, type Owner, type RecordName } from './edit.ts';
import type { Fields, Value } from './record-path.ts';
import type { RecordViews, ViewedRecord } from './record-views.ts';
import { FRESH, LATE, pass } from './waiting-times.ts';

/** Two servers may have the same record: one may be a copy of the other. */
type OnServer = ViewedRecord & Partial<Pick<Owner, 'server'>>;

/** A read of a record that is under way, and what has arrived of it meanwhile. */
interface Read {
  readonly of: OnServer;
  /** Reads are counted: one that began later isn't older. */
  readonly count: number;
  arrived: Fields;
}

/** Reads of records that are under way, or about to begin. */
export class RecordReads {
  readonly #views: RecordViews;
  readonly #underWay = new Set<Read>();
  #count = 0;
  readonly #soon = new Map<string, Promise<unknown>>();
  readonly #later = new Set<string>();

  constructor(views: RecordViews) {
    this.#views = views;
  }

  /**
   * Runs a read of a record, which stands under `field` of the answer. What arrives meanwhile lies over an older answer, and
   * `tellOlder` gets that as it came.
   */
  async run(
    of: OnServer,
    field: string,
    read: () => Promise<Value>,
    tellOlder: (record: Fields) => void,
  ): Promise<[answer: Value, count: number]> {
    const own: Read = { of, count: ++this.#count, arrived: {} };
    this.#underWay.add(own);
    try {
      const answer = await read();
      const record = answer?.[field];
      if (!record || record.updatedAt > own.arrived.updatedAt) return [answer, own.count];
      tellOlder(record);
      return [{ ...answer, [field]: { ...record, ...own.arrived } }, own.count];
    } finally {
      this.#underWay.delete(own);
    }
  }

  /** A state of a record has arrived: by the read with this number, or pushed. */
  hear(of: OnServer, record: Fields, count: number) {
    const isSame = (one: OnServer) =>
      isSameRecord(one, of) && one.server === of.server && this.#views.viewOf(one) === this.#views.viewOf(of);
    for (const read of this.#underWay)
      if (read.count < count && isSame(read.of)) read.arrived = { ...read.arrived, ...record };
  }

  /** One read for all who ask within a moment. It begins after the last of them, so each sees what it waited for. */
  soon(of: ViewedRecord & Owner, read: () => Promise<unknown>): Promise<unknown> {
    const key = JSON.stringify([of.server, of.person, of.kind, of.id, this.#views.viewOf(of)]);
    const reading =
      this.#soon.get(key) ??
      pass(FRESH).then(() => {
        this.#soon.delete(key);
        return read();
      });
    this.#soon.set(key, reading);
    return reading;
  }

  /** One read when everything that is under way has arrived, and again until it succeeds. */
  async later(of: RecordName & Owner, read: () => Promise<unknown>): Promise<void> {
    const key = JSON.stringify([of.server, of.person, of.kind, of.id]);
    if (this.#later.has(key)) return;
    this.#later.add(key);
    await pass(LATE);
    this.#later.delete(key);
    await read().catch(() => void this.later(of, read));
  }
}
