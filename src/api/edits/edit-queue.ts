import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { isEqual } from 'es-toolkit';
import type { AnyOperation } from '../operation.ts';
import { clicksPath, damperAt, withoutAdjuster } from './damper-clicks.ts';
import {
  type Edit,
  fromStored,
  isCovered,
  isOpen,
  isSameField,
  isSameOwner,
  isSameRecord,
  isTogether,
  type Owner,
  type Placed,
  type QueuedEdit,
  type RecordName,
  type StoredEdit,
  toStored,
} from './edit.ts';
import { followersOf, knownAt, placesAround, typedSince, withFollowers, withKnown } from './followers.ts';
import { KeptValues } from './kept-values.ts';
import type { Amend, Ask, RecordKind, Way } from './kinds.ts';
import { dueOf, inOneRequest, nextRequest } from './next-request.ts';
import {
  type Fields,
  isEntry,
  isItem,
  isSame,
  isSameAt,
  isSamePath,
  isWithin,
  lay,
  type Path,
  recordWith,
  type Value,
  valueAt,
  valuesOf,
  wholeOf,
} from './record-path.ts';
import { RecordReads } from './record-reads.ts';
import { RecordViews, type ViewedRecord } from './record-views.ts';
import { ReplacedValues } from './replaced-values.ts';
import { SentValues } from './sent-values.ts';
import { SplitRecords } from './split-records.ts';
import type { TypedElsewhere } from './typed-elsewhere.ts';
import { atLast, beforeSending, DELETED, madeOf, mayGiveWay, OVERTAKEN, seenIn } from './verdict.ts';
import { FRESH, GIVEN_UP, LATE, PAUSE, pass } from './waiting-times.ts';

// An edit's life:
//
//   open       typed and stored on this machine; shown over the server's record, which is read first unless it was just typed
//   sent       in a request of its record, which has one under way at a time. A cut one is looked after, then sent again
//   in doubt   refused by the server when it went alone, which its field says at once. It is sent some more times
//   refused    for good, or since somebody else has changed the value meanwhile: its person tries again or gives it up
//   replaced   a value that gave way to one of this person which came late: a colleague's, unseen, or a later own one. Who
//              puts it back, saves it as an own one
//   saved      confirmed, and watched until the record is known to hold it. An entry of a list that another save has undone
//              is open again
//
// Whoever types the same value again replaces the edit, whatever became of it. Values that say something only together
// (`choice`) are open, refused and tried again as one.
//
// New laps have an outbox of their own (`LapWriter`): a lap has no id before the server has made it, and laps must arrive
// in their order, one after the other, while values of a record may go in any.

/** So often the server has to refuse before a person hears of it. */
const TRIES = 4;
/** So often a value is sent again that others' saves undo. Two people who mean different values must not go on for ever. */
const REPAIRS = 8;

const GONE = 'This lap does not exist any more.';
const UNCONFIRMED = 'The server has not confirmed that it saved this.';

export interface EditStore<Item = StoredEdit> {
  /** Replaces what this window has stored, before it gives back. */
  save(edits: Item[]): void;
  /** Hands over what windows that are gone have left, and forgets it once `take` has stored it as this window's. */
  takeOver(take: (edits: Item[]) => void): Promise<void>;
}

interface Surroundings {
  kinds: Record<string, RecordKind>;
  client: QueryClient;
  store: EditStore;
  /** Null while nobody is signed in. */
  owner(): Owner | null;
  request(document: AnyOperation, variables: Fields): Promise<Value>;
  /** Does the server hear at once what is sent now? */
  isInReach(): Promise<boolean>;
  /** Has the server answered no? Any other error leaves open whether it was reached. */
  isRefusal(error: unknown): boolean;
  elsewhere: TypedElsewhere;
  /** What is kept with a value in words. */
  noteOf?(edit: Omit<Edit, keyof Owner>): Pick<Edit, 'place' | 'instead'> | undefined;
}

/** How a value was typed, with its unit and its label, in which query's record, and whether the server shall carry it on. */
export interface Typing extends Pick<Edit, 'text' | 'label' | 'format' | 'view' | 'isForwarded'> {
  /**
   * What stood there, where another query shows it than those of the record's kind. Without a connection nobody could
   * tell later whether somebody else has changed it meanwhile.
   */
  over?: Value;
  /** The values say something only together: all of them are stored, or none. */
  together?: boolean;
}

type Words = Pick<Edit, 'text' | 'label' | 'format'>;

/**
 * Brings what people type to the server: every value, once, and never over something newer.
 *
 * What the query cache shows is the server's record with the edits over it, until the server's own record is known to
 * hold them, so no push ever hides one. Each record has one request under way at a time.
 */
export class EditQueue {
  /** In the order in which they were typed. */
  #edits: readonly QueuedEdit[] = [];
  readonly #replaced: ReplacedValues;
  readonly #kept = new KeptValues();
  /** Those of the person who is signed in, as they were asked for last. */
  #own: { in?: readonly QueuedEdit[]; of: Owner | null; edits: readonly QueuedEdit[] } = { of: null, edits: [] };
  #listed: { own?: readonly Edit[]; all: readonly Edit[] } = { all: [] };
  #isReached = true;
  readonly #views: RecordViews;
  readonly #reads: RecordReads;
  readonly #split: SplitRecords;
  readonly #sending = new Set<string>();
  readonly #sent = new SentValues();
  readonly #listeners = new Set<() => void>();
  readonly #around: Surroundings;
  /** Which record a query reads, by the name of the query. */
  readonly #readBy = new Map<string, (variables: Fields) => ViewedRecord>();

  constructor(around: Surroundings) {
    this.#around = around;
    this.#views = new RecordViews(around.kinds, around.client);
    this.#reads = new RecordReads(this.#views);
    this.#split = new SplitRecords(around.kinds, this.#views, (of) => this.#read(of));
    this.#replaced = new ReplacedValues(around.elsewhere);
    for (const [kind, { views, foundBy = ['id'] }] of Object.entries(around.kinds)) {
      around.client.setMutationDefaults([kind], {
        mutationFn: (variables: { id: string; record: Fields }) => this.save(kind, variables),
        // What was refused waits in the queue, in sight.
        meta: { isReported: true },
        // Without a connection the cache would keep the edit to itself, where nobody stores it.
        networkMode: 'always',
      });
      for (const view of Object.keys(views)) {
        const readBy = (variables: Fields) => ({ kind, id: foundBy.map((name) => variables[name]).join(' '), view });
        this.#readBy.set(view, readBy);
        around.client.setQueryDefaults([view], {
          persister: (read, context) =>
            this.#readForCache(readBy(context.queryKey[1] as Fields), async () => read(context)),
        });
      }
    }
  }

  /**
   * Resolves when the server has all values of `record`, and fails when it refuses one. None of them gives way to what
   * follows from another.
   */
  async save(kind: string, { id, record }: { id: string; record: Fields }, typing: Typing = {}): Promise<void> {
    const { over, together, text, label, format, ...how } = typing;
    const shown = 'over' in typing ? [over] : [];
    const values = valuesOf(record);
    const paths = values.map(([path]) => path);
    const choice = together && values.length > 1 ? crypto.getRandomValues(new Uint32Array(2)).join('-') : undefined;
    const begin = ([path, value]: (typeof values)[number]) =>
      this.#begin(
        // Of several the first is the one that was typed or chosen.
        {
          kind,
          id,
          path,
          value,
          ...how,
          ...(path === paths[0] && { text, label, format }),
          ...(choice && { choice }),
        },
        { kept: paths.filter((other) => other !== path) },
        { shown },
      );
    const saved = values.map(begin);
    this.#changed();
    this.#sendAll();
    await Promise.all(saved);
  }

  /** Has the server make a record within another. Resolves to its id when that record shows it. */
  async make(edit: Omit<Edit, keyof Owner>): Promise<string> {
    const made = this.#begin(edit, { kept: [] });
    this.#changed();
    this.#sendAll();
    return (await made) ?? '';
  }

  /** Resolves when the server has it. */
  #begin(
    edit: Omit<Edit, keyof Owner>,
    { kept }: Pick<QueuedEdit, 'kept'>,
    { refusal, shown = [] }: { refusal?: string; shown?: readonly Value[] } = {},
  ): Promise<string | undefined> {
    const owner = this.#around.owner();
    if (!owner) throw new Error('You must be logged in');
    const states = [this.#views.server(edit), ...(isItem(edit.path) ? [this.#now(edit)] : [])];
    const now = this.#views.knows(edit) ? states.map((state) => valueAt(state, edit.path)) : [];
    const known = [...now, ...shown];
    const before = this.#edits.find((one) => !one.isSaved && isSameField(one, { ...owner, ...edit }));
    const { place, instead } = before ?? this.#around.noteOf?.(edit) ?? {};
    return new Promise((resolve, reject) => {
      const begun: QueuedEdit = {
        ...owner,
        ...edit,
        ...(place && { place }),
        ...(instead && { instead }),
        kept,
        around: [],
        typedAt: Date.now(),
        begunAt: performance.now(),
        known,
        // Clicks that are chosen with a damper are for that one, which the record doesn't show yet.
        damper: edit.choice ? undefined : damperAt(this.#now(edit), edit.path),
        former: [],
        ...(refusal && { refusal }),
        waiting: refusal ? [] : [{ resolve, reject }],
      };
      this.#kept.forgetDrafts((one) => isSameField(one, begun));
      this.#add(begun);
      this.#replaced.begin(begun, this.#views.server(edit));
    });
  }

  /** Keeps a value that its person has still to decide about, as if the server had refused it. */
  keep(edit: Omit<Edit, keyof Owner>, refusal: string) {
    this.#begin(edit, { kept: [] }, { refusal }).catch(() => {});
    this.#changed();
  }

  /**
   * Keeps a text while somebody writes it, in case that its window ends without a word. What is saved there takes its place.
   * `over` is what the text shall replace, if its person may not replace what stands there now.
   */
  keepDraft(
    edit: Omit<Edit, keyof Owner>,
    over = [this.#views.server(edit), this.#now(edit)].map((record) => valueAt(record, edit.path)),
  ) {
    const owner = this.#around.owner();
    if (!owner) return;
    this.#kept.keepDraft({ ...owner, ...edit }, over, () => this.#around.noteOf?.(edit)?.place);
    this.#store();
  }

  forgetDraft(of: Omit<Edit, keyof Owner | 'value'>) {
    if (this.#kept.forgetDrafts((one) => isSameRecord(one, of) && isSamePath(one.path, of.path))) this.#store();
  }

  /** Sends what was refused once more, as if it had just been typed. */
  async retry(edit: Edit) {
    this.#demandOwn(edit);
    const { kind, id, text, label, format, view, isForwarded } = edit;
    const record = recordWith(this.#refusedWith(edit).map(({ path, value }) => [path, value]));
    this.#kept.forget(edit);
    const saving = this.save(kind, { id, record }, { view, isForwarded, together: true });
    const again = this.#edits.find((one) => isSameField(one, edit));
    if (again) this.describe(again, { text, label, format });
    return saving;
  }

  /** Gives up what was refused. */
  discard(edit: Edit) {
    this.#demandOwn(edit);
    for (const one of this.#refusedWith(edit)) this.#remove(one);
    this.#kept.forget(edit);
    this.#changed();
    this.#look(edit);
  }

  /** For a value that a button has set: the field that shows it knows how it reads. */
  describe(edit: Edit, words: Partial<Words>) {
    Object.assign(edit, words);
    this.#changed();
  }

  #refusedWith = (edit: Edit) =>
    [...this.#edits, ...this.#kept.replaced].filter((one) => (one.refusal ?? one.doubt) && isTogether(one, edit));

  /** Takes over what other windows have left, and goes on where sending has ended, as at sign-out. */
  async resume() {
    await this.#around.store.takeOver((left) => {
      const restsUntil = performance.now() + PAUSE;
      for (const stored of left) this.#takeOver(stored, restsUntil);
      this.#changed();
    });
    this.#sendAll();
  }

  #takeOver(stored: StoredEdit, restsUntil = 0) {
    const edit: QueuedEdit = { ...fromStored(stored, restsUntil), isDraft: undefined };
    if (edit.isReplaced) return this.#kept.takeOver(edit);
    const isLater = (other: QueuedEdit) =>
      isSameRecord(other, edit) &&
      isSameOwner(other, edit) &&
      // Of a choice each has its place behind those before it, though all were typed in one moment.
      (isTogether(other, edit) ? other.typedAt > edit.typedAt : other.typedAt >= edit.typedAt);
    const later = this.#edits.filter(isLater);
    const placed = [
      ...this.#sent.of(edit).flatMap((one) => (isLater(one.edit) ? [one.placed] : [])),
      ...later.map((other) => this.#placedBy(other)),
    ];
    if (placed.some((one) => isCovered(edit.path, one))) return;
    this.#add(edit, later);
    if (edit.isSaved) void this.#watch(edit);
    // Its person wants to know what stands there instead.
    if (edit.refusal) this.#look(edit);
  }

  /** Takes in a record, or a part of one, as the server has pushed it for one of the queries that show it. */
  receive(kind: string, record: Fields, view?: string) {
    this.#take({ kind, id: record._id, view }, { [this.#around.kinds[kind].field]: record });
    this.#sendAll();
  }

  /** Lays the edits over a record that the cache has from this machine's store, which may not know them. */
  find([name, variables]: QueryKey) {
    const of = this.#readBy.get(name as string)?.(variables as Fields);
    if (!of) return;
    this.#views.find(of);
    this.#show(of);
  }

  /** Another copy of a record, as the person who is signed in has left it. What it doesn't hold stays out of it. */
  over<Copy extends Fields>(of: RecordName, copy: Copy): Copy {
    const { all } = this.#withFollowers(this.#views.server(of) ?? copy, this.#openEditsOf(of));
    const held = all.filter(({ path }) => valueAt(copy, path) !== undefined);
    return held.reduce<Value>((record, { path, value }) => lay(record, path, value), copy);
  }

  /**
   * What the signed-in person has typed and isn't known to be part of the server's records. A new list after each change.
   */
  get edits(): readonly Edit[] {
    const own = this.#ownEdits();
    if (this.#listed.own !== own) {
      const replaced = this.#kept.replaced.filter((one) => this.isOwn(one));
      this.#listed = { own, all: replaced.length ? [...own, ...replaced] : own };
    }
    return this.#listed.all;
  }

  /** Call it when somebody else is signed in, or nobody: what others have typed waits for them, out of sight. */
  changePerson() {
    this.#changed();
    // Whoever is back wants to know what stands in place of what was refused.
    for (const edit of this.#ownEdits()) if (edit.refusal) this.#look(edit);
  }

  stateOf(edit: Edit): 'saved' | 'saving' | 'waiting' | 'refused' {
    if (edit.refusal) return 'refused';
    if ((edit as QueuedEdit).isSaved) return 'saved';
    return this.#isReached ? 'saving' : 'waiting';
  }

  /** What the server holds at the place of an edit: null for nothing, and undefined if this window hasn't heard of it. */
  standingAt(edit: Omit<Edit, keyof Owner>): Value {
    const record = this.#views.server(edit);
    return record && (valueAt(record, edit.path) ?? null);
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
    while (this.isOwn(of) && dueOf(this.#editsOf(of)).length) {
      const isInReach = await this.#around.isInReach();
      // Somebody may have typed meanwhile, or left.
      const due = dueOf(this.#editsOf(of));
      if (!due.length || !this.isOwn(of)) break;
      const [way, batch] = nextRequest(due, this.#wayOf);
      try {
        await this.#deliver(of, way, batch, isInReach);
        this.#setReached(true);
      } catch (error) {
        const isRefusal = this.isRefusal(error);
        this.#setReached(isRefusal);
        if (isRefusal) this.#refused(way, batch, (error as Error).message);
        else {
          for (const edit of batch) if (this.#replaced.giveUp(edit)) void this.#lookForLate(edit);
          await pass(PAUSE);
        }
      }
      // What has been replaced here on its way may have come to the server over a later value of another window.
      for (const edit of batch)
        if (edit.isSent && !edit.isSaved && !this.#edits.includes(edit) && this.#latestOf(edit))
          void this.#lookForLatest(edit);
    }
    this.#sending.delete(key);
  }

  /** Nobody may follow the record any more when a request that was given up reaches the server after all. */
  async #lookForLate(edit: QueuedEdit) {
    await pass(GIVEN_UP);
    if (this.isOwn(edit)) this.#look(edit);
  }

  #refused({ isOnce }: Way, batch: readonly QueuedEdit[], reason: string) {
    const isAlone = batch.every((edit) => isTogether(edit, batch[0]));
    const retryAt = performance.now() + PAUSE;
    for (const edit of batch) {
      edit.refusals = (edit.refusals ?? 0) + 1;
      if (isOnce || edit.refusals === TRIES) this.#refuse(edit, reason);
      else if (isAlone) Object.assign(edit, { retryAt, doubt: reason });
    }
    this.#changed();
    void pass(PAUSE).then(() => this.#sendAll());
  }

  async #deliver(of: RecordName & Owner, way: Way, batch: readonly QueuedEdit[], isInReach: boolean) {
    // A record that was never read is read first: only then can be told later whether somebody else has changed it. And
    // what can't be repeated is sent only when the server was just heard.
    if (
      !isInReach ||
      way.isOnce ||
      way.readsFirst ||
      batch.some((edit) => !isFresh(edit) || isEntry(edit.path) || !edit.known.length || !this.#views.knows(edit))
    ) {
      let isThere = true;
      for (const view of new Set(batch.map((edit) => this.#views.viewOf(edit))))
        isThere = (await this.#read({ ...of, view })) && isThere;
      // What this machine has kept of a deleted record may hold the values: they are not saved for that.
      if (!isThere && this.#views.server(of)) {
        for (const edit of this.#openWith(...batch)) this.#refuse(edit, DELETED);
        return this.#changed();
      }
      await this.#follow(of, batch);
      const [{ isSent, sentOver }] = batch;
      const unheard =
        isSent && sentOver ? way.unheard?.amends(batch, sentOver, this.#views.server(of) ?? {}) : undefined;
      if (unheard?.length) return this.#amend(of, batch, unheard);
      // Meanwhile somebody may have replaced a part of a choice.
      if (!way.isOnce) batch = inOneRequest(this.#openWith(...batch), batch[0], this.#wayOf);
      // With one of a choice all of it is refused, those before it and those behind.
      batch = batch.filter((edit) => !edit.refusal && this.#isOutstanding(edit)).filter(({ refusal }) => !refusal);
      if (!batch.length) return this.#changed();
    }
    const before = this.#views.server(of) ?? {};
    const { after, all, followed } = this.#withFollowers(before, batch);
    for (const edit of batch) {
      edit.former = [valueAt(before, edit.path)];
      edit.isSent = true;
      edit.heldIn = heldIn(after, edit);
      edit.seen = undefined;
      edit.followed = followed.get(edit) ?? [];
      edit.around = withKnown(edit.around, edit.followed);
      const placed: Placed = [[edit.path, edit.value], ...edit.followed];
      this.#sent.add(edit, placed);
      this.#replaced.send(edit, placed, before);
      if (edit.isForwarded) this.#around.elsewhere.passOn(edit);
      edit.others = way.idsIn?.(before);
      edit.sentOver = way.unheard?.keeps(before);
    }
    this.#changed();

    const document = typeof way.document === 'function' ? way.document(before, batch) : way.document;
    const answer = await this.#ask(of, document, way.variables(all, after, before));
    if (!way.isSaved(answer)) throw new Error(UNCONFIRMED);
    if (way.tells) await this.#tell(of, way, batch[0].view);
    const amends = way.amends?.(batch, before, answer);
    if (amends && batch.every(({ repairs = 0 }) => repairs < REPAIRS)) return this.#amend(of, batch, amends);
    if (way.isMade) {
      for (const edit of batch) {
        const id = way.idMade?.(edit, before, answer) ?? '';
        edit.madeID = edit.others?.includes(id) ? '' : id;
      }
      await this.#read(of);
    }
    for (const edit of batch) if (this.#edits.includes(edit) && !this.#isFound(edit)) this.#confirm(edit);
    this.#changed();
  }

  /** Somebody else may change the record at the same moment, so the server is told until both fit. */
  async #tell(of: RecordName & Owner, { tells }: Way, view?: string) {
    const ask: Ask = (document, variables) => this.#ask(of, document, variables);
    let told: Awaited<ReturnType<NonNullable<Way['tells']>>>;
    while (true) {
      await this.#read({ ...of, view });
      const next = await tells?.(this.#views.server(of) ?? {}, ask);
      if (!next || isEqual(next, told)) return;
      const [taken] = Object.values((await ask(next.document, next.variables)) ?? {});
      if (!taken) throw new Error(UNCONFIRMED);
      told = next;
    }
  }

  /** What is typed into a record within this one goes with it, wherever that stands by now. */
  async #follow(of: RecordName & Owner, batch: readonly QueuedEdit[]) {
    let lost = batch.filter((edit) => this.#split.hasMoved(edit, this.#views.server(of)));
    const next = this.#split.nextOf(of);
    while (lost.length) {
      const { value: id } = await next.next();
      if (!id) break;
      const record = this.#views.server({ ...of, id });
      const found = new Set(lost.filter((edit) => !this.#split.hasMoved(edit, record)));
      this.#edits = this.#edits.map((edit) => (found.has(edit) ? { ...edit, id } : edit));
      lost = lost.filter((edit) => !found.has(edit));
    }
    for (const edit of lost) this.#refuse(edit, GONE);
    if (batch.some((edit) => !this.#edits.includes(edit))) this.#sendAll();
  }

  /** In which record the one at `path` of this stands by now. */
  async homeOf(of: RecordName, path: Path): Promise<string> {
    const owner = this.#around.owner();
    return owner ? this.#split.homeOf({ ...owner, ...of }, path) : of.id;
  }

  /** The request has hit another record than was meant. That one is put right, and the edits are due again. */
  #amend(of: RecordName, batch: readonly QueuedEdit[], amends: readonly Amend[]) {
    for (const edit of batch) {
      edit.isSent = false;
      edit.repairs = (edit.repairs ?? 0) + 1;
      edit.known = [...edit.known, ...edit.former];
    }
    const unsaved = this.#editsOf(of).filter(({ isSaved, refusal }) => !isSaved && !refusal);
    for (const { path, value, wrong } of amends) {
      const typed = unsaved.find((edit) => isSamePath(edit.path, path));
      if (typed) typed.known = [...typed.known, wrong];
      else this.#begin({ kind: of.kind, id: of.id, path, value }, { kept: [] }, { shown: [wrong] }).catch(() => {});
    }
    this.#changed();
  }

  /** What an edit changes in the record as it shows. */
  #placedBy(edit: QueuedEdit): Placed {
    const now = lay(this.#now(edit), edit.path, edit.value);
    return [[edit.path, edit.value], ...this.#followersOf(edit, now)];
  }

  /**
   * Of what a value is made that follows from another, somebody else may have changed a part at the same time. Whoever's
   * save came last finds it out, and derives anew what still stands as it was derived.
   */
  async #settle(edit: QueuedEdit): Promise<void> {
    const { path, value, followed } = edit;
    if (!followed?.length) return;
    try {
      await this.#readSoon(edit);
    } catch {
      return this.isOwn(edit) ? this.#settle(edit) : undefined;
    }
    const now = this.#now(edit);
    if (!isSame(valueAt(now, path), value)) return;
    const followers = this.#followersOf(edit, now);
    const different = followers.filter(([path, value]) => !isSame(valueAt(now, path), value));
    const isOld = ([path]: Placed[number]) =>
      followed.some(([one, before]) => isSamePath(one, path) && isSame(valueAt(now, path), before));
    if (!different.some(isOld)) return;
    const typed = different.filter((one) => !isOld(one)).map(([path]) => path);
    const { kind, id, view, text, label, format } = edit;
    this.#begin({ kind, id, path, value, view, text, label, format }, { kept: [...edit.kept, ...typed] }).catch(
      () => {},
    );
    this.#changed();
    this.#sendAll();
  }

  /** After a look at the server's record: does this value still have to be sent? */
  #isOutstanding(edit: QueuedEdit): boolean {
    if (!this.#edits.includes(edit)) return false;
    const record = this.#views.server(edit);
    if (!edit.known.length && isFresh(edit)) edit.known = [valueAt(record, edit.path)];
    if (!isFresh(edit)) edit.kept = [...edit.kept, ...typedSince(this.#viewOf(edit), edit, record)];
    const way = this.#wayOf(edit);
    if (way.isMade) return !this.#isFound(edit);
    const verdict = beforeSending(edit, record, {
      way,
      isFresh: isFresh(edit),
      followers: this.#followersOf(edit, record),
      together: this.#openWith(edit),
      elsewhere: this.#around.elsewhere,
    });
    if (verdict === 'send') return true;
    if (verdict === 'there') Object.assign(edit, { seen: 'there', heldIn: heldIn(record, edit) });
    if (verdict === 'yields') this.#giveWay(edit);
    else if (typeof verdict === 'object') this.#refuse(edit, verdict.refused);
    else this.#confirm(edit);
    return false;
  }

  /** What the same person has typed in its place in another window since. */
  #latestOf = (edit: QueuedEdit) =>
    mayGiveWay(edit, this.#wayOf(edit)) ? this.#around.elsewhere.since(edit) : undefined;

  #giveWay(edit: QueuedEdit) {
    for (const { resolve } of edit.waiting) resolve();
    this.#remove(edit);
  }

  #overtake(edit: QueuedEdit) {
    if (this.#latestOf(edit)) this.#giveWay(edit);
    else this.#refuse(edit, OVERTAKEN);
  }

  async #lookForLatest(edit: QueuedEdit): Promise<void> {
    // The later one may still be on its way, and a list that is sent twice hides what another save has undone in it.
    if (isEntry(edit.path)) await pass(LATE);
    try {
      await this.#readSoon(edit);
    } catch {
      return this.isOwn(edit) ? this.#lookForLatest(edit) : undefined;
    }
    this.#sendLatest(edit);
  }

  /** That may have come to the server before this one, and is sent again from here. */
  #sendLatest(edit: QueuedEdit) {
    const latest = this.#latestOf(edit);
    if (!latest || latest.refusal || !isSameAt(edit.path, valueAt(this.#views.server(edit), edit.path), edit.value))
      return;
    // Later records have what was carried on to them. Only this one has lost it.
    for (const one of this.#around.elsewhere.together(latest)) {
      const known = one === latest ? [...one.known, edit.value] : one.known;
      this.#takeOver({ ...one, known, isForwarded: false, isSent: false, isSaved: false });
    }
    this.#changed();
    this.#sendAll();
  }

  /** Has the server made a record of this? Then whoever waits for it hears its id. */
  #isFound(edit: QueuedEdit): boolean {
    const way = this.#wayOf(edit);
    const id = madeOf(edit, this.#views.server(edit), way);
    if (id === undefined) return false;
    for (const { resolve } of edit.waiting) resolve(id);
    this.#remove(edit);
    const made = edit.madeID || id;
    // What is found only later may have been deleted on purpose since.
    const isNew = this.#sent.of(edit).some((one) => one.edit === edit && performance.now() - one.at < 3 * PAUSE);
    if (made && isNew && way.pathMade) void this.#watchMade(edit, way.pathMade(made));
    return true;
  }

  /**
   * A deletion that was meant for another one may hit what is so new that nobody else has seen it: its window has read the
   * record before, and both the answer and the deletion take their time. Then it is made again. Whoever deletes that, too,
   * means it.
   */
  async #watchMade(edit: QueuedEdit, path: Path) {
    const name = edit.path.at(-1) ?? '';
    if (name.endsWith(AGAIN)) return;
    await pass(2 * PAUSE - FRESH);
    await this.#readSoon(edit).catch(() => {});
    const record = this.#views.server(edit);
    if (!this.isOwn(edit) || !record || valueAt(record, path)) return;
    const isDeletion = (one: Edit) => isSameField(one, { ...edit, path });
    const deleted = [...this.#edits, ...this.#sent.of(edit).map((one) => one.edit)].some(isDeletion);
    if (deleted || this.#around.elsewhere.has({ ...edit, path }, null)) return;
    const again = { kind: edit.kind, id: edit.id, path: edit.path.with(-1, name + AGAIN), value: edit.value };
    this.#begin(again, { kept: [] }).catch(() => {});
    this.#changed();
    this.#sendAll();
  }

  /** The server has saved it. What has its record shown since? */
  #confirm(edit: QueuedEdit) {
    if (edit.seen === 'undone') return this.#repair(edit);
    if (edit.seen === 'unclear') return this.#overtake(edit);
    const isNew = !edit.isSaved;
    edit.isSaved = true;
    // The record may have shown a damper that was chosen with it, or just before, sooner than the answer came.
    edit.damper ??= damperAt(this.#now(edit), edit.path);
    edit.doubt = undefined;
    if (isNew) void this.#settle(edit);
    if (isNew && this.#latestOf(edit)) void this.#lookForLatest(edit);
    for (const { resolve } of edit.waiting) resolve();
    edit.waiting = [];
    if (edit.seen === 'replaced' || (edit.seen && !isEntry(edit.path))) this.#remove(edit);
    else if (isNew) void this.#watch(edit);
  }

  /** Another's save has undone it, so it is due again. */
  #repair(edit: QueuedEdit) {
    edit.repairs = (edit.repairs ?? 0) + 1;
    if (edit.repairs > REPAIRS) return this.#overtake(edit);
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
    const now = this.#views.server(edit);
    const fate = this.#split.hasMoved(edit, now) ? 'settled' : atLast(edit, now, this.#wayOf(edit));
    if (fate === 'settled') this.#remove(edit);
    else if (fate === 'undone') this.#repair(edit);
    else this.#overtake(edit);
    this.#changed();
    this.#sendAll();
  }

  #readSoon = (of: ViewedRecord & Owner) => this.#reads.soon(of, () => this.#read(of));

  /** A page reads the record: it shows with the edits over it. */
  async #readForCache(of: ViewedRecord, read: () => Promise<Value>): Promise<Value> {
    const { field } = this.#around.kinds[of.kind];
    const owner = this.#around.owner();
    const saved = this.#savedOf(of);
    const [answer, count] = await this.#reading(of, read);
    // The cache has given up the read of somebody who has left.
    if (!answer?.[field] || !owner || !this.isOwn(owner)) return answer;
    // It may give up others, too, so the record is taken in here.
    this.#take(of, answer, saved, count);
    return { ...answer, [field]: this.#views.shown(of) };
  }

  /** Asks for the newest state of the record. False if the server has none. */
  async #read(of: ViewedRecord & Owner): Promise<boolean> {
    const saved = this.#savedOf(of);
    const variables = this.#views.variablesOf(of);
    const [answer, count] = await this.#reading(of, () => this.#ask(of, this.#viewOf(of).read, variables));
    this.#demandOwn(of);
    if (!answer) throw new Error('The server has answered without data.');
    const isThere = !!answer[this.#around.kinds[of.kind].field];
    if (isThere) this.#take(of, answer, saved, count);
    return isThere;
  }

  /**
   * Takes in a state of the server's record, or a part of it. It is newer than the edits in `saved`, though their own
   * pushes may have been missed.
   */
  #take(of: ViewedRecord, answer: Fields, saved: readonly QueuedEdit[] = [], count = Number.POSITIVE_INFINITY) {
    const record: Fields = answer[this.#around.kinds[of.kind].field];
    const isOvertaken = this.#views.isOvertaken(of, record);
    if (isOvertaken) this.#readDropped(of);
    else this.#reads.hear({ ...of, server: this.#around.owner()?.server }, record, count);
    this.#views.take(of, answer);
    if (!isOvertaken) this.#sent.forgetOld(of);
    const now = this.#views.server(of);
    this.#followAdjusters(of, now);
    this.#tellReplaced(of, record);
    let hasChanged = this.#forgetArrived(of, now);

    const edits = this.#editsOf(of).filter((edit) => !edit.refusal && this.#views.knows(edit));
    this.#views.share(
      of,
      this.#withFollowers(now, edits).all.map(({ path }) => path),
    );
    for (const edit of edits) {
      if (this.#split.hasMoved(edit, now)) continue;
      const { seen } = edit;
      const isNewer = saved.includes(edit);
      edit.seen = seenIn(edit, now, isNewer);
      if (edit.seen === 'there') edit.heldIn = heldIn(now, edit);
      // A push may be older than what was saved. Only a look tells.
      if (!edit.seen && edit.isSaved && isEntry(edit.path) && !isNewer) this.#readSoon(edit).catch(() => {});
      if (!seen || isOvertaken) edit.former = [...edit.former, valueAt(record, edit.path)];
      if (edit.seen === seen) continue;
      hasChanged = true;
      if (edit.isSaved) this.#confirm(edit);
    }
    this.#show(of);
    if (!hasChanged) return;
    this.#changed();
    this.#sendAll();
  }

  /** What was refused may stand there after all: it came late, or somebody has typed the same. False if nothing does. */
  #forgetArrived(of: RecordName, now: Value): boolean {
    const isThere = ({ path, value }: Edit) => isSameAt(path, valueAt(now, path), value);
    const arrived = this.#editsOf(of).filter(
      (edit) => edit.refusal === OVERTAKEN && this.#views.knows(edit) && this.#refusedWith(edit).every(isThere),
    );
    for (const edit of arrived) this.#remove(edit);
    return arrived.length > 0;
  }

  /** Clicks belong to an adjuster, wherever the setup's damper has it now. The saved ones have gone there without us. */
  #followAdjusters(of: RecordName, record: Value) {
    const before = this.#edits;
    for (const edit of this.#editsOf(of)) {
      const damper = damperAt(record, edit.path);
      if (edit.isSaved && isSame(valueAt(record, edit.path), edit.value)) edit.damper ??= damper;
      if (!damper || !edit.damper || isEqual(damper, edit.damper)) continue;
      // What is under way was meant for the former place, so it is another edit from now on.
      const moved = edit.isSaved ? [] : [{ ...edit, path: clicksPath(edit.path, edit.damper, damper), damper }];
      this.#edits = this.#edits.flatMap((one) => (one === edit ? moved : one));
    }
    this.#replaced.forget((edit) => {
      const damper = isSameRecord(edit, of) ? damperAt(record, edit.path) : undefined;
      return !!damper && !!edit.damper && !isEqual(damper, edit.damper);
    });
    if (this.#edits !== before) this.#changed();
    for (const edit of this.#editsOf(of)) {
      const reason = edit.refusal ? undefined : withoutAdjuster(edit.path);
      if (reason) this.#refuse(edit, reason);
    }
  }

  /** Nobody puts a colleague's value back unasked: two windows that did would undo each other. */
  #tellReplaced(of: ViewedRecord, record: Fields) {
    const server = this.#around.owner()?.server;
    if (!server) return;
    const now = this.#views.server(of);
    const isBack = (one: Edit) =>
      one.server === server && isSameRecord(one, of) && isSameAt(one.path, valueAt(now, one.path), one.value);
    const replaced = this.#replaced.take({ ...of, server }, record, (path) => this.#views.reads(of, path));
    if (this.#kept.list(replaced, isBack)) this.#changed();
  }

  #reading(of: ViewedRecord, read: () => Promise<Value>) {
    const owner = this.#around.owner();
    return this.#reads.run({ ...of, server: owner?.server }, this.#around.kinds[of.kind].field, read, (older) => {
      if (owner && this.isOwn(owner)) this.#tellReplaced(of, older);
    });
  }

  /** A server whose clock was set back gives its newest states older dates. */
  #readDropped(of: RecordName) {
    const owner = this.#around.owner();
    if (!owner) return;
    void this.#reads.later({ ...owner, ...of }, async () => {
      if (!this.isOwn(owner)) return;
      for (const one of this.#views.shownIn(of)) await this.#read({ ...owner, ...one });
    });
  }

  async #ask(of: Owner, document: AnyOperation, variables: Fields): Promise<Value> {
    this.#demandOwn(of);
    return this.#around.request(document, variables);
  }

  /** Nothing goes out under another person's name or to another server, and nothing of theirs comes in. */
  #demandOwn(of: Owner) {
    if (!this.isOwn(of)) throw new Error('This person is not signed in any more.');
  }

  /** Has the server answered no? Any other error leaves open whether it was reached. */
  isRefusal = (error: unknown) => this.#around.isRefusal(error);

  isOwn(of: Owner): boolean {
    const owner = this.#around.owner();
    return !!owner && isSameOwner(of, owner);
  }

  /** The edits of the person who is signed in: the same list until something changes. */
  #ownEdits(): readonly QueuedEdit[] {
    const of = this.#around.owner();
    if (this.#own.in !== this.#edits || !isEqual(this.#own.of, of))
      this.#own = { in: this.#edits, of, edits: of ? this.#edits.filter((edit) => isSameOwner(edit, of)) : [] };
    return this.#own.edits;
  }

  #followersOf = (edit: QueuedEdit, record: Value) => followersOf(this.#viewOf(edit), edit, record);
  #withFollowers = (record: Value, edits: readonly QueuedEdit[]) => withFollowers(this.#viewOf, record, edits);
  #viewOf = (of: ViewedRecord) => this.#around.kinds[of.kind].views[this.#views.viewOf(of)];
  #wayOf = (edit: Edit) => this.#around.kinds[edit.kind].wayOf(edit);
  #editsOf = (of: RecordName) => this.#ownEdits().filter((edit) => isSameRecord(edit, of));
  #savedOf = (of: RecordName) => this.#editsOf(of).filter(({ isSaved }) => isSaved);

  /** The record as the person who is signed in has left it. */
  #now = (of: RecordName): Fields | undefined =>
    this.#withFollowers(this.#views.server(of), this.#openEditsOf(of)).after;

  /** What lies over the server's record, since that isn't known to hold it. */
  #openEditsOf = (of: RecordName) => this.#editsOf(of).filter((edit) => !edit.refusal && !(edit.isSaved && edit.seen));

  #show(of: RecordName) {
    const { all } = this.#withFollowers(this.#views.server(of), this.#openEditsOf(of));
    this.#views.show(
      of,
      all.map(({ path, value }) => [path, value]),
    );
  }

  /**
   * A later edit of a field takes the place of an earlier one, which may be on its way. So does what follows from it: a
   * height for the axle takes the place of those of its corners. `later` were typed after it, in another window.
   */
  #add(edit: QueuedEdit, later: readonly QueuedEdit[] = []) {
    const [server, now] = [this.#views.server(edit), this.#now(edit)];
    const placed = this.#placedBy(edit);
    const others = this.#edits.filter((other) => isSameRecord(other, edit) && isSameOwner(other, edit));
    const replaced = others.filter((other) => !later.includes(other) && isCovered(other.path, placed));
    for (const other of others) {
      const follows = (path: Path) => this.#followersOf(other, now).some(([one]) => isWithin(one, path));
      if (!later.includes(other) && follows(edit.path)) other.kept = [...other.kept, edit.path];
    }
    edit.kept = [...edit.kept, ...later.map(({ path }) => path)];
    edit.restsUntil ??= replaced.find((other) => isSameField(other, edit))?.restsUntil;
    this.#join(edit, replaced);
    const own = this.#ownValues(
      edit,
      others.filter(({ refusal }) => !refusal),
    );
    const at = (path: Path) => own.filter(([one]) => isSamePath(one, path));
    // Before the first look at the record nobody knows what it holds, unless the value that this one replaces did.
    if (edit.known.length || replaced.some((other) => isSameField(other, edit) && other.known.length))
      edit.known = knownAt(withKnown([[edit.path, edit.known]], at(edit.path)), edit.path);
    if (server)
      for (const path of placesAround(this.#viewOf(edit), edit, placed.slice(1), now)) {
        const states = [server, now].map((state) => [path, valueAt(state, path)] as const);
        edit.around = withKnown(edit.around, [...states, ...at(path)]);
      }
    edit.waiting = [...replaced.flatMap(({ waiting }) => waiting), ...edit.waiting];
    const kept = this.#edits.filter((other) => !replaced.includes(other));
    const place = kept.findIndex((other) => later.includes(other));
    // What follows from a value in its own sheet stays when another sheet, in which nothing follows, replaces that.
    const unsaved = replaced.filter(({ isSaved, refusal }) => !isSaved && !refusal);
    const isTypedSince = (path: Path, { typedAt }: QueuedEdit) =>
      kept.some((one) => isWithin(path, one.path) || (one.typedAt > typedAt && isCovered(path, this.#placedBy(one))));
    const left = unsaved.flatMap((other) =>
      this.#followersOf(other, lay(server, other.path, other.value))
        .filter(([path]) => !isCovered(path, placed) && !isTypedSince(path, other))
        .map(([path, value]) => ({ ...other, path, value, known: knownAt(other.around, path), ...alone })),
    );
    this.#edits = kept.toSpliced(place < 0 ? kept.length : place, 0, ...left, edit);
  }

  /** Who replaces a part of a choice means what is left of it, too. It is tried as anew. */
  #join(edit: QueuedEdit, replaced: readonly QueuedEdit[]) {
    // With the first value of a new choice all that is left has joined it. The others must not take that one's words.
    const parts = replaced.filter((one) => one.choice && one.choice !== edit.choice && isOpen(one));
    for (const part of parts) {
      const left = this.#openWith(part).filter((one) => !replaced.includes(one));
      if (!left.length) continue;
      edit.choice ??= part.choice;
      for (const one of left)
        Object.assign(one, {
          choice: edit.choice,
          refusals: undefined,
          retryAt: undefined,
          doubt: undefined,
          ...wordless,
        });
    }
  }

  /** These edits and all that was chosen with them, as far as it has still to be stored. */
  #openWith = (...edits: readonly QueuedEdit[]) =>
    this.#edits.filter((one) => isOpen(one) && edits.some((edit) => isTogether(one, edit)));

  /** What the person's own entries may have left at the places of a record, whatever the cache shows. */
  #ownValues(of: QueuedEdit, others: readonly QueuedEdit[]): Placed {
    const queued = others.flatMap(({ path, value, known, around }) =>
      [[path, [...known, value]] as const, ...around].flatMap(([path, values]) =>
        values.map((value) => [path, value] as const),
      ),
    );
    return [...this.#sent.of(of).flatMap(({ placed }) => placed), ...this.#sent.aroundIn(of), ...queued];
  }

  #remove(edit: Edit) {
    this.#edits = this.#edits.filter((other) => other !== edit);
  }

  #refuse(edit: QueuedEdit, refusal: string) {
    if (!this.#edits.includes(edit)) return;
    for (const one of new Set([edit, ...this.#openWith(edit)])) {
      one.refusal = refusal;
      one.isSaved = false;
      for (const { reject } of one.waiting) reject(new Error(refusal));
      one.waiting = [];
    }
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

  #store() {
    // A saved list entry is kept until it has been watched, though the window may close before.
    const unsaved = this.#edits.filter((edit) => !edit.isSaved || isEntry(edit.path));
    this.#around.store.save([...unsaved, ...this.#kept.all].map(toStored));
  }

  /** Stores the edits, lays them over what the cache shows, and tells who listens. */
  #changed() {
    this.#edits = [...this.#edits];
    this.#store();
    const concerned = [...this.#views.covered, ...this.#ownEdits()];
    for (const of of new Map(concerned.map((one) => [`${one.kind} ${one.id}`, one])).values()) this.#show(of);
    for (const listener of this.#listeners) listener();
  }
}

/** Marks the name of what was made for the second time. */
const AGAIN = ' again';

const wordless = { text: undefined, label: undefined, format: undefined };

/** Nothing follows from it, nobody waits for it, and nobody has written it. */
const alone = {
  kept: [[]],
  around: [],
  waiting: [],
  followed: [],
  former: [],
  isSent: false,
  seen: undefined,
  ...wordless,
};

const heldIn = (record: Value, { path }: Edit) => (isEntry(path) ? valueAt(record, wholeOf(path)) : undefined);

const isFresh = ({ begunAt, isSent }: QueuedEdit) => !isSent && !!begunAt && performance.now() - begunAt < FRESH;
