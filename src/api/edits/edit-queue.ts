import { type QueryClient, replaceEqualDeep } from '@tanstack/react-query';
import type { AnyOperation } from '../operation.ts';
import {
  type Edit,
  fateOf,
  fromStored,
  isKnown,
  isSameField,
  isSameOwner,
  isSameRecord,
  type Owner,
  type QueuedEdit,
  type RecordName,
  type StoredEdit,
  toStored,
} from './edit.ts';
import type { RecordKind, Way } from './kinds.ts';
import { type Fields, isEntry, isSame, lay, recordOf, type Value, valueAt, valuesOf, wholeOf } from './record-path.ts';

// Waiting times go by `performance.now()`: people and networks set the other clock.

/** A request that was cut off takes effect within this time or never. Only then is it safe to look and to send again. */
const PAUSE = 3_000;
/**
 * After this time everything that was under way when a value was saved has arrived, pushes too. A request may take 20
 * seconds before it is cut off.
 */
const LATE = 25_000;
/** A younger value is newer than what the server holds; an older one may have been overtaken. */
const FRESH = 1_000;
/** So often the server has to refuse before a person hears of it. */
const TRIES = 4;
/** So often a value is sent again that others' saves undo. Two people who mean different values must not go on for ever. */
const REPAIRS = 8;

const OVERTAKEN = 'Somebody else has changed this value meanwhile.';
const CUT_OFF =
  'The connection was lost before this was saved. It changes later runs, too, so it is not repeated unasked.';

export interface EditStore<Item = StoredEdit> {
  /** Replaces what this window has stored, before it gives back. */
  save(edits: Item[]): void;
  /** Hands over what windows that are gone have left, and forgets it once `take` has stored it as this window's. */
  takeOver(take: (edits: Item[]) => void): Promise<void>;
}

export interface Surroundings {
  kinds: Record<string, RecordKind>;
  client: QueryClient;
  store: EditStore;
  /** Null while nobody is signed in. */
  owner(): Owner | null;
  request(document: AnyOperation, variables: Fields): Promise<Value>;
  /** Has the server answered no? Any other error leaves open whether it was reached. */
  isRefusal(error: unknown): boolean;
}

/** How a value was typed, with its unit, and whether the server shall carry it on to later records. */
type Typing = Pick<Edit, 'text' | 'isForwarded'>;

/** A read of a record that is under way, and what has arrived of it meanwhile. */
interface Read extends RecordName {
  arrived: Fields;
}

/**
 * Brings what people type to the server: every value, once, and never over something newer.
 *
 * What the query cache shows is the server's record with the edits over it, until the server's own record is known to
 * hold them, so no push ever hides one. Each record has one request under way at a time.
 */
export class EditQueue {
  #edits: readonly QueuedEdit[] = [];
  #isReached = true;
  /** The server's own records where the cache shows edits over them. */
  readonly #covered = new Map<string, RecordName & { record: Fields }>();
  /** When a state of each record was taken in last. */
  readonly #takenAt = new Map<string, number>();
  readonly #reads = new Set<Read>();
  readonly #sending = new Set<string>();
  /** Reads that are about to begin. */
  readonly #soon = new Map<string, Promise<void>>();
  readonly #listeners = new Set<() => void>();
  readonly #around: Surroundings;

  constructor(around: Surroundings) {
    this.#around = around;
    for (const [kind, { query, field, foundBy = ['id'] }] of Object.entries(around.kinds)) {
      around.client.setMutationDefaults([kind], {
        mutationFn: (variables: { id: string; record: Fields }) => this.save(kind, variables),
        // What was refused waits in the queue, in sight.
        meta: { isReported: true },
        // Without a connection the cache would keep the edit to itself, where nobody stores it.
        networkMode: 'always',
      });
      around.client.setQueryDefaults([query], {
        persister: async (read, context) => {
          const variables = context.queryKey[1] as Fields;
          const of = { kind, id: foundBy.map((name) => variables[name]).join(' ') };
          const owner = around.owner();
          const saved = this.#savedOf(of);
          const answer = await this.#reading(of, async () => read(context));
          // The cache has given up the read of somebody who has left.
          if (!answer?.[field] || !owner || !this.#isOwn(owner)) return answer;
          // It may give up others, too, so the record is taken in here.
          this.#take(of, answer[field], saved);
          return { ...answer, [field]: this.#shown(of) };
        },
      });
    }
  }

  /** Resolves when the server has all values of `record`, and fails when it refuses one. */
  async save(kind: string, { id, record }: { id: string; record: Fields }, typing?: Typing): Promise<void> {
    const owner = this.#around.owner();
    if (!owner) throw new Error('You must be logged in');
    const saved = valuesOf(record).map(
      ([path, value]) =>
        new Promise<void>((resolve, reject) => {
          const edit = {
            ...owner,
            kind,
            id,
            path,
            value,
            ...typing,
            typedAt: Date.now(),
            begunAt: performance.now(),
            former: [],
            waiting: [{ resolve, reject }],
          };
          const record = this.#server(edit);
          this.#add({ ...edit, known: record ? [valueAt(record, path)] : [] });
        }),
    );
    this.#changed();
    this.#sendAll();
    await Promise.all(saved);
  }

  /** Sends a refused value once more, as if it had just been typed. */
  retry({ kind, id, path, value, text, isForwarded }: Edit) {
    return this.save(kind, { id, record: recordOf(path, value) }, { text, isForwarded });
  }

  /** Gives up a value that was refused. */
  discard(edit: Edit) {
    this.#remove(edit);
    this.#changed();
    this.#look(edit);
  }

  /** Takes over what other windows have left, and goes on where sending has ended, as at sign-out. */
  async resume() {
    await this.#around.store.takeOver((left) => {
      for (const stored of left) {
        const edit = fromStored(stored, performance.now() + PAUSE);
        const other = this.#edits.find((other) => isSameField(other, edit));
        if (other && other.typedAt >= edit.typedAt) continue;
        this.#add(edit);
        if (edit.isSaved) void this.#watch(edit);
      }
      this.#changed();
    });
    this.#sendAll();
  }

  /** Takes in a record, or a part of one, as the server has pushed it. */
  receive(kind: string, record: Fields) {
    const of = { kind, id: record._id };
    this.#take(of, record);
    this.#sendAll();
  }

  /** Everything that isn't known to be part of the server's records. A new list after each change. */
  get edits(): readonly Edit[] {
    return this.#edits;
  }

  stateOf(edit: Edit): 'saved' | 'saving' | 'waiting' | 'refused' {
    if (edit.refusal) return 'refused';
    if ((edit as QueuedEdit).isSaved) return 'saved';
    return this.#isReached ? 'saving' : 'waiting';
  }

  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  #sendAll() {
    for (const edit of this.#ownEdits()) void this.#send(edit);
  }

  /** Sends the edits of one record, one request after another, until none is due. */
  async #send(of: RecordName & Owner) {
    const key = JSON.stringify([of.server, of.person, of.kind, of.id]);
    if (this.#sending.has(key)) return;
    this.#sending.add(key);
    while (this.#isOwn(of)) {
      const due = this.#editsOf(of).filter(isDue);
      if (!due.length) break;
      const [way, batch] = this.#batchOf(due);
      try {
        await this.#deliver(of, way, batch);
        this.#setReached(true);
      } catch (error) {
        const isRefusal = this.#around.isRefusal(error);
        this.#setReached(isRefusal);
        if (isRefusal) this.#refused(way, batch, (error as Error).message);
        else await pass(PAUSE);
      }
    }
    this.#sending.delete(key);
  }

  /** What goes in the next request. */
  #batchOf(due: readonly QueuedEdit[]): [Way, QueuedEdit[]] {
    // After a refusal each value goes alone, so that a bad one doesn't hold back the others.
    const unrefused = due.filter(({ refusals }) => !refusals);
    const [first] = unrefused.length ? unrefused : due;
    const way = this.#wayOf(first);
    if (way.isOnce || !unrefused.length) return [way, [first]];
    const target = way.target?.(first);
    return [way, unrefused.filter((edit) => this.#wayOf(edit) === way && way.target?.(edit) === target)];
  }

  #refused({ isOnce }: Way, batch: readonly QueuedEdit[], reason: string) {
    for (const edit of batch) {
      edit.refusals = (edit.refusals ?? 0) + 1;
      if (isOnce || edit.refusals === TRIES) this.#refuse(edit, reason);
      else if (batch.length === 1) edit.retryAt = performance.now() + PAUSE;
    }
    void pass(PAUSE).then(() => this.#sendAll());
  }

  async #deliver(of: RecordName & Owner, way: Way, batch: readonly QueuedEdit[]) {
    // A record that was never read is read first: only then can be told later whether somebody else has changed it. And
    // what can't be repeated is sent only when the server was just heard.
    if (way.isOnce || batch.some((edit) => !isFresh(edit) || isEntry(edit.path) || !edit.known.length)) {
      await this.#read(of);
      batch = batch.filter((edit) => this.#isOutstanding(edit));
      if (!batch.length) return this.#changed();
    }
    const before = this.#server(of);
    const { after, all } = this.#withDerived(before, batch);
    for (const edit of batch) {
      edit.former = [valueAt(before, edit.path)];
      edit.isSent = true;
      edit.heldIn = heldIn(after, edit);
      edit.seen = undefined;
      edit.sentIn = after;
    }
    this.#changed();

    const answer = await this.#ask(of, way.document, way.variables(all, after));
    if (!way.isSaved(answer)) throw new Error('The server has not confirmed that it saved this.');
    for (const edit of batch) if (this.#edits.includes(edit)) this.#confirm(edit);
    this.#changed();
  }

  /** The edits, each followed by what is derived from its value, and the record with all of them in it. */
  #withDerived<One extends Edit>(record: Value, edits: readonly One[]): { after: Value; all: One[] } {
    let after = record;
    const all: One[] = [];
    for (const edit of edits) {
      after = lay(after, edit.path, edit.value);
      all.push(edit);
      for (const [path, value] of this.#around.kinds[edit.kind].derive?.(after, edit.path) ?? []) {
        after = lay(after, path, value);
        all.push({ ...edit, path, value });
      }
    }
    return { after, all };
  }

  /**
   * Of what a derived value is made, another person may have changed a part at the same time. Whoever's save came last
   * finds it out, and derives anew.
   */
  async #settle(edit: QueuedEdit): Promise<void> {
    const { kind, id, path, value, sentIn } = edit;
    if (!this.#around.kinds[kind].derive?.(this.#shown(edit) ?? {}, path).length) return;
    try {
      await this.#readSoon(edit);
    } catch {
      return this.#isOwn(edit) ? this.#settle(edit) : undefined;
    }
    const now = this.#shown(edit);
    if (!isSame(valueAt(now, path), value)) return;
    // What still is as it was sent, or was typed over since, is right.
    const isOld = (one: Edit) => [now, sentIn].every((state) => !isSame(valueAt(state, one.path), one.value));
    if (this.#withDerived(now, [edit]).all.some(isOld))
      this.save(kind, { id, record: recordOf(path, value) }).catch(() => {});
  }

  /** After a look at the server's record: does this value still have to be sent? */
  #isOutstanding(edit: QueuedEdit): boolean {
    if (!this.#edits.includes(edit)) return false;
    const now = valueAt(this.#server(edit), edit.path);
    if (!edit.known.length && isFresh(edit)) edit.known = [now];
    const isThere = isSame(now, edit.value);
    const { isOnce } = this.#wayOf(edit);
    // The record may hold the value already, and later ones not.
    if (isOnce && !edit.isSent && isThere) return true;
    if (isThere) {
      const state = this.#server(edit);
      // What was derived from it may have been lost to another's save.
      if (!this.#withDerived(state, [edit]).all.every((one) => isSame(valueAt(state, one.path), one.value)))
        return true;
      edit.seen = 'there';
      edit.heldIn = heldIn(state, edit);
      this.#confirm(edit);
    } else if (isOnce && edit.isSent) {
      if (edit.seen) this.#confirm(edit);
      else this.#refuse(edit, CUT_OFF);
    } else if (isFresh(edit) || isKnown(edit, now)) return true;
    else this.#refuse(edit, OVERTAKEN);
    return false;
  }

  /** The server has saved it. What has its record shown since? */
  #confirm(edit: QueuedEdit) {
    if (edit.seen === 'undone') return this.#repair(edit);
    if (edit.seen === 'unclear') return this.#refuse(edit, OVERTAKEN);
    const isNew = !edit.isSaved;
    edit.isSaved = true;
    if (isNew) void this.#settle(edit);
    for (const { resolve } of edit.waiting) resolve();
    edit.waiting = [];
    if (edit.seen === 'replaced' || (edit.seen && !isEntry(edit.path))) this.#remove(edit);
    else if (isNew) void this.#watch(edit);
  }

  /** Another's save has undone it, so it is due again. */
  #repair(edit: QueuedEdit) {
    edit.repairs = (edit.repairs ?? 0) + 1;
    if (edit.repairs > REPAIRS) return this.#refuse(edit, OVERTAKEN);
    edit.isSaved = false;
    edit.seen = undefined;
    // The later records have it. Only this one has lost it.
    edit.isForwarded = false;
  }

  /** Looks whether a saved value is there when everything that was under way has arrived. */
  async #watch(edit: QueuedEdit) {
    const { repairs } = edit;
    // What was sent again is watched anew from then on.
    const isOver = () => !this.#edits.includes(edit) || !edit.isSaved || edit.repairs !== repairs;
    await pass(FRESH);
    if (isEntry(edit.path)) {
      // Its push should be here by now. If it was missed, so may be the save that has undone it.
      if (!isOver() && !edit.seen) this.#readSoon(edit).catch(() => {});
      await pass(LATE);
    }
    if (isOver()) return;
    try {
      await this.#readSoon(edit);
    } catch {
      return void this.#watch(edit);
    }
    if (isOver()) return;
    const now = this.#server(edit);
    if (!isEntry(edit.path) || isSame(valueAt(now, edit.path), edit.value)) this.#remove(edit);
    else if (fateOf(edit, now) === 'undone') this.#repair(edit);
    // Its push was missed, and nobody can tell whether the other value came there on purpose.
    else this.#refuse(edit, OVERTAKEN);
    this.#changed();
    this.#sendAll();
  }

  /** One read for all who ask within a moment. It begins after the last of them, so each sees what it waited for. */
  #readSoon(of: RecordName & Owner): Promise<void> {
    const key = JSON.stringify([of.server, of.person, of.kind, of.id]);
    const reading =
      this.#soon.get(key) ??
      pass(FRESH).then(() => {
        this.#soon.delete(key);
        return this.#read(of);
      });
    this.#soon.set(key, reading);
    return reading;
  }

  /** Asks for the newest state of the record. */
  async #read(of: RecordName & Owner) {
    const { read, field } = this.#around.kinds[of.kind];
    const saved = this.#savedOf(of);
    const answer = await this.#reading(of, () => this.#ask(of, read, this.#variablesOf(of)));
    this.#demandOwn(of);
    if (!answer) throw new Error('The server has answered without data.');
    if (answer[field]) this.#take(of, answer[field], saved);
  }

  /** Did a newer state arrive first? Long after that one, an older state means that the server's clock went back. */
  #isOvertaken(of: RecordName, { updatedAt }: Fields): boolean {
    const takenAt = this.#takenAt.get(keyOf(of)) ?? Number.NEGATIVE_INFINITY;
    return updatedAt < this.#server(of)?.updatedAt && performance.now() - takenAt < LATE;
  }

  /**
   * Takes in a state of the server's record, or a part of it. It is newer than the edits in `saved`, though their own
   * pushes may have been missed.
   */
  #take(of: RecordName, record: Fields, saved: readonly QueuedEdit[] = []) {
    const before = this.#server(of);
    const isOvertaken = this.#isOvertaken(of, record);
    if (!isOvertaken) this.#takenAt.set(keyOf(of), performance.now());
    const now: Fields = replaceEqualDeep(before, isOvertaken ? { ...record, ...before } : { ...before, ...record });
    if (!isOvertaken)
      for (const read of this.#reads) if (isSameRecord(read, of)) read.arrived = { ...read.arrived, ...record };

    const edits = this.#editsOf(of).filter(({ refusal }) => !refusal);
    let hasChanged = false;
    for (const edit of edits) {
      const { seen } = edit;
      if (isSame(valueAt(now, edit.path), edit.value)) {
        edit.seen = edit.isSent || edit.isSaved ? 'there' : undefined;
        if (edit.seen) edit.heldIn = heldIn(now, edit);
      } else if (seen === 'there') edit.seen = fateOf(edit, now);
      else if (!seen && edit.isSaved && isEntry(edit.path)) {
        // A push may be older than what was saved. Only a look tells.
        if (!saved.includes(edit)) this.#readSoon(edit).catch(() => {});
        else if (fateOf(edit, now) === 'undone') edit.seen = 'undone';
      }
      if (!seen || isOvertaken) edit.former = [...edit.former, valueAt(record, edit.path)];
      if (edit.seen === seen) continue;
      hasChanged = true;
      if (edit.isSaved) this.#confirm(edit);
    }
    this.#show(of, now);
    if (!hasChanged) return;
    this.#changed();
    this.#sendAll();
  }

  /** Runs a read of a record. What arrives meanwhile lies over the answer, unless that is newer. */
  async #reading({ kind, id }: RecordName, read: () => Promise<Value>): Promise<Value> {
    const { field } = this.#around.kinds[kind];
    const own: Read = { kind, id, arrived: {} };
    this.#reads.add(own);
    try {
      const answer = await read();
      const record = answer?.[field];
      if (!record || record.updatedAt > own.arrived.updatedAt) return answer;
      return { ...answer, [field]: { ...record, ...own.arrived } };
    } finally {
      this.#reads.delete(own);
    }
  }

  async #ask(of: Owner, document: AnyOperation, variables: Fields): Promise<Value> {
    this.#demandOwn(of);
    return this.#around.request(document, variables);
  }

  /** Nothing goes out under another person's name or to another server, and nothing of theirs comes in. */
  #demandOwn(of: Owner) {
    if (!this.#isOwn(of)) throw new Error('This person is not signed in any more.');
  }

  #isOwn(of: Owner): boolean {
    const owner = this.#around.owner();
    return !!owner && isSameOwner(of, owner);
  }

  /** The edits of the person who is signed in. */
  #ownEdits(): QueuedEdit[] {
    const owner = this.#around.owner();
    return owner ? this.#edits.filter((edit) => isSameOwner(edit, owner)) : [];
  }

  #wayOf = (edit: Edit) => this.#around.kinds[edit.kind].wayOf(edit);
  #editsOf = (of: RecordName) => this.#ownEdits().filter((edit) => isSameRecord(edit, of));
  #savedOf = (of: RecordName) => this.#editsOf(of).filter(({ isSaved }) => isSaved);

  /** The server's record, as far as it is known. */
  #server(of: RecordName): Fields | undefined {
    const shown = this.#shown(of);
    return shown && (this.#covered.get(keyOf(of))?.record ?? shown);
  }

  #shown(of: RecordName): Fields | undefined {
    const { query, field } = this.#around.kinds[of.kind];
    return this.#around.client.getQueryData<Fields>([query, this.#variablesOf(of)])?.[field];
  }

  /** With which the record is read. */
  #variablesOf({ kind, id }: RecordName): Fields {
    const { foundBy } = this.#around.kinds[kind];
    if (!foundBy) return { id };
    const values = id.split(' ');
    return Object.fromEntries(foundBy.map((name, i) => [name, values[i]]));
  }

  #show(of: RecordName, record: Fields) {
    const { query, field } = this.#around.kinds[of.kind];
    const covered = this.#cover(of, record);
    if (covered === this.#shown(of)) return;
    this.#around.client.setQueryData<Fields>([query, this.#variablesOf(of)], (old) => ({ ...old, [field]: covered }));
  }

  /** The record as the person who is signed in has left it. The server's own stays at hand. */
  #cover(of: RecordName, record: Fields): Fields {
    const open = this.#editsOf(of).filter((edit) => !edit.refusal && !(edit.isSaved && edit.seen));
    if (open.length) this.#covered.set(keyOf(of), { kind: of.kind, id: of.id, record });
    else this.#covered.delete(keyOf(of));
    return this.#withDerived(record, open).after;
  }

  /** A later edit of a field takes the place of an earlier one, which may be on its way. */
  #add(edit: QueuedEdit) {
    const earlier = this.#edits.find((other) => isSameField(other, edit));
    if (earlier) {
      const { known, value, waiting, restsUntil, refusal } = earlier;
      // Before the first look at the record none of them was sent.
      edit.known = refusal || !known.length ? edit.known : [...known, ...edit.known, value];
      edit.waiting = [...waiting, ...edit.waiting];
      edit.restsUntil ??= restsUntil;
    }
    // So does what is derived from it: a height for the axle takes the place of those of its corners.
    const { all } = this.#withDerived(this.#shown(edit), [edit]);
    const replaced = this.#edits.filter((other) => all.some((one) => isSameField(one, other)));
    edit.waiting = [
      ...replaced.filter((other) => other !== earlier).flatMap(({ waiting }) => waiting),
      ...edit.waiting,
    ];
    this.#edits = [...this.#edits.filter((other) => !replaced.includes(other)), edit];
  }

  #remove(edit: Edit) {
    this.#edits = this.#edits.filter((other) => other !== edit);
  }

  #refuse(edit: QueuedEdit, refusal: string) {
    if (!this.#edits.includes(edit)) return;
    edit.refusal = refusal;
    edit.isSaved = false;
    for (const { reject } of edit.waiting) reject(new Error(refusal));
    edit.waiting = [];
    this.#changed();
    this.#look(edit);
  }

  /** What the cache shows may be old, since it has been covered. A failed look is made up for by the next push. */
  #look(edit: Edit) {
    this.#read(edit).catch(() => {});
  }

  #setReached(isReached: boolean) {
    if (this.#isReached === isReached) return;
    this.#isReached = isReached;
    this.#changed();
  }

  /** Stores the edits, lays them over what the cache shows, and tells who listens. */
  #changed() {
    this.#edits = [...this.#edits];
    // A saved list entry is kept until it has been watched, though the window may close before.
    this.#around.store.save(this.#edits.filter((edit) => !edit.isSaved || isEntry(edit.path)).map(toStored));
    const concerned = [...this.#covered.values(), ...this.#ownEdits()];
    for (const of of new Map(concerned.map((one) => [keyOf(one), one])).values()) {
      const record = this.#server(of);
      if (record) this.#show(of, record);
    }
    for (const listener of this.#listeners) listener();
  }
}

const pass = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const keyOf = ({ kind, id }: RecordName) => `${kind} ${id}`;

const heldIn = (record: Value, { path }: Edit) => (isEntry(path) ? valueAt(record, wholeOf(path)) : undefined);

const isDue = ({ isSaved, refusal, restsUntil = 0, retryAt = 0 }: QueuedEdit) =>
  !isSaved && !refusal && Math.max(restsUntil, retryAt) <= performance.now();

const isFresh = ({ begunAt, isSent }: QueuedEdit) => !isSent && !!begunAt && performance.now() - begunAt < FRESH;
