import { isEqual, uniqBy } from 'es-toolkit';
import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { logger } from '../../frame/base/log.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { config_default } from '../../frame/base/settings.ts';
import { whenPersonChanges } from '../cacheOwner.ts';
import { getHttpUrl, isTakenOver } from '../endpoints.ts';
import { fetcher, ServerRefusal } from '../fetcher.ts';
import { freeConnection } from '../hangingRequests.ts';
import { onFound } from '../persistence.ts';
import { queryClient } from '../queryClient.ts';
import { isInReach } from '../subscriptions.ts';
import { type Edit, isSameOwner, isSameRecord, isTogether, type Owner, type Placed, type RecordName } from './edit.ts';
import { EditQueue, type Typing } from './edit-queue.ts';
import { browserEditStore, followOtherWindows, KEPT_LAPS, keptEdits, keptItems } from './edit-store.ts';
import { type Kind, kinds, type RecordKind } from './kinds.ts';
import { coverLists } from './listed-edits.ts';
import { notes } from './notes.ts';
import { type Fields, isSamePath, type Path, recordOf, recordWith, type Value, valueAt } from './record-path.ts';
import { TypedElsewhere } from './typed-elsewhere.ts';
import { TIMEOUT } from './waiting-times.ts';

/** Milliseconds between two looks for what closed windows have left. */
const ROUND = 5_000;

const elsewhere = new TypedElsewhere();
followOtherWindows((edits) => elsewhere.take(edits));

function owner(): Owner | null {
  const person = getUserID();
  return person ? { server: getHttpUrl(), person } : null;
}

const isWrite = (document: string) => /^\s*mutation\b/.test(document);

export const editQueue = new EditQueue({
  kinds,
  elsewhere,
  client: queryClient,
  store: browserEditStore(),
  owner,
  request: async (document, variables) => {
    if (isWrite(document)) {
      const person = owner();
      // What the browser held back would reach the server later, over what others have typed meanwhile.
      await freeConnection();
      const now = owner();
      if (!person || !now || !isSameOwner(person, now)) throw new Error('This person is not signed in any more.');
    }
    return fetcher(document, variables, { signal: AbortSignal.timeout(TIMEOUT) })();
  },
  isInReach,
  isRefusal: (error) => error instanceof ServerRefusal && !error.message.startsWith('You must be logged in'),
  noteOf: (edit) => notes.of?.(edit),
});

onFound(({ queryKey }) => editQueue.find(queryKey));

/**
 * Calls `send` whenever it may be time to send what closed windows have left: now and then, when the network is back, and
 * when somebody signs in.
 */
export function keepSendingLeftovers(send: () => Promise<unknown>) {
  function sendNow() {
    // This window could send nothing of what it took from those who can.
    if (isTakenOver()) return;
    send().catch((error) => logger.error('What other windows have left is out of reach', error));
  }
  sendNow();
  setInterval(sendNow, ROUND);
  addEventListener('online', sendNow);
  config_default.onDidChange('security.jwt', () => {
    if (config_default.get('security.jwt')) sendNow();
  });
}

keepSendingLeftovers(() => editQueue.resume());

let signedIn = owner();
whenPersonChanges(() => {
  const left = signedIn;
  signedIn = owner();
  editQueue.changePerson();
  if (!left || signedIn) return;
  const edits = keptEdits().filter((edit) => !edit.isSaved && !edit.isDraft && isSameOwner(edit, left));
  const laps = keptLaps().filter((lap) => lap && isSameOwner(lap, left));
  // Values that were chosen as one are one change.
  const count = uniqBy(edits, (edit) => edit.choice ?? edit).length + laps.length;
  if (!count) return;
  const changes =
    count === 1 ? 'One change is not saved yet. It stays' : `${count} changes are not saved yet. They stay`;
  showPrimaryNotification(`${changes} on this machine until you sign in again.`);
});

/**
 * Saves one value of a record; `pathOf` makes the path of "weather.TAir" or "tyreFL.hTyreTread[1]". The value shows at
 * once, wherever the record shows. Resolves when the server has it, however long that takes, and fails with the server's
 * reason when it refuses. Then the person reads `text`, the value as it was typed.
 */
export const saveValue = (kind: Kind, id: string, path: Path, value: Value, typing?: Typing): Promise<void> =>
  editQueue.save(kind, { id, record: recordOf(path, value) }, typing);

/** Changes a value that no screen shows any more, as the server has it now. */
export async function changeValue(kind: Kind, id: string, path: Path, change: (value: Value) => Value): Promise<void> {
  const { views, field, foundBy = ['id'] } = kinds[kind] as RecordKind;
  const [[name, { read }]] = Object.entries(views);
  const variables = { [foundBy[0]]: id };
  const answer = await queryClient.fetchQuery({ queryKey: [name, variables], queryFn: fetcher(read, variables) });
  const record = editQueue.over({ kind, id }, (answer as Fields)[field]);
  return saveValue(kind, id, path, change(valueAt(record, path)));
}

/** The same for several values of one record, which go to the server together. */
export const saveValues = (kind: Kind, id: string, values: Placed, typing?: Typing): Promise<void> =>
  editQueue.save(kind, { id, record: recordWith(values) }, typing);

/** Keeps what a person has written and has still to decide about, until then. `refusal` says why. */
export const keepValue = (kind: Kind, id: string, path: Path, value: Value, refusal: string) =>
  editQueue.keep({ kind, id, path, value }, refusal);

/** Keeps a text while it is being written: should this window end without a word, another one saves it. */
export const keepDraft = (kind: Kind, id: string, path: Path, value: Value, typing?: Typing, over?: Value[]) =>
  editQueue.keepDraft({ kind, id, path, value, ...typing }, over);
export const forgetDraft = (kind: Kind, id: string, path: Path) => editQueue.forgetDraft({ kind, id, path });

/**
 * Takes in a record that the server has pushed. What this person has typed and not yet saved stays over it. `query` is the
 * one that reads it, where several do.
 */
export const receiveRecord = (kind: Kind, record: Fields & { _id: string }, query?: string) =>
  editQueue.receive(kind, record, query);

/** Under which key the records of a query are edited, if they are. */
export const kindOfQuery = (name: string) =>
  (Object.keys(kinds) as Kind[]).find((kind) => Object.hasOwn(kinds[kind].views, name));

coverLists({ client: queryClient, kinds, queue: editQueue });

const isOpen = (edit: Edit) => editQueue.stateOf(edit) !== 'saved';
const isTyped = ({ isReplaced }: Edit) => !isReplaced;

/** Resolves when the server has all that was typed for this record, or has refused it. */
export function whenSaved(id: string): Promise<void> {
  const whose = owner();
  // What somebody has typed who has left is still on its way.
  const isOnItsWay = () =>
    (whose && !editQueue.isOwn(whose)) ||
    editQueue.edits.some((edit) => edit.id === id && !edit.refusal && isOpen(edit));
  return new Promise((resolve) => {
    if (!isOnItsWay()) return resolve();
    const stop = editQueue.subscribe(() => {
      if (isOnItsWay()) return;
      stop();
      resolve();
    });
  });
}

/**
 * For what a person waits for: `saved`, or sooner if the server can't be reached. Then the values of this record wait on
 * this machine, and the sidebar tells of them.
 */
export async function savedOrWaiting(id: string, saved: Promise<void>): Promise<void> {
  let stop = () => {};
  const waiting = new Promise<void>((resolve) => {
    const look = () => {
      if (editQueue.edits.some((edit) => edit.id === id && editQueue.stateOf(edit) === 'waiting')) resolve();
    };
    stop = editQueue.subscribe(look);
    look();
  });
  await Promise.race([saved, waiting]).finally(stop);
}

let lastEdits: readonly Edit[] = [];
let lastOpen: readonly Edit[] = [];
function openEdits(): readonly Edit[] {
  if (lastEdits !== editQueue.edits) {
    lastEdits = editQueue.edits;
    const open = lastEdits.filter(isOpen);
    if (open.length || lastOpen.length) lastOpen = open;
  }
  return lastOpen;
}

const useQueue = <Result>(read: () => Result): Result => useSyncExternalStore(editQueue.subscribe, read);

/** A value that was typed into a field, until the record is known to hold it. */
export interface OpenValue extends RecordName {
  readonly name: string;
  readonly value: Value;
  /** The server has it, and only its record may not show it yet. */
  readonly isSaved?: boolean;
  /** Why the server has not taken it, though it may still be asked again. */
  readonly refusal?: string;
  /** Nobody has said yet how it reads: a button has set it. */
  readonly isNameless?: boolean;
  /** How the person has written it. Of a choice the name of what was chosen. */
  readonly text?: string;
}

const placeOf = ({ kind, id, name }: Pick<OpenValue, 'kind' | 'id' | 'name'>) => `${kind} ${id} ${name}`;

let openIn: readonly Edit[] = [];
let openValues: readonly OpenValue[] = [];
let openAt: ReadonlyMap<string, OpenValue> = new Map();

function valuesNow(): readonly OpenValue[] {
  if (openIn === editQueue.edits) return openValues;
  openIn = editQueue.edits;
  const before = openAt;
  // A colleague's value that was replaced is none of this person's: the field shows what stands there.
  openValues = openIn.filter(isTyped).map((edit) => {
    const { kind, id, path, value, text, doubt, refusal = doubt } = edit;
    const marks = {
      isSaved: !isOpen(edit) || undefined,
      isNameless: !(edit.label || edit.text || edit.choice) || undefined,
    };
    const now = { kind, id, name: path.join('.'), value, text, refusal, ...marks };
    const known = before.get(placeOf(now));
    return isEqual(known, now) ? (known as OpenValue) : now;
  });
  openAt = new Map(openValues.map((one) => [placeOf(one), one]));
  return openValues;
}

/** There are thousands of fields and few open values, so only those hear of a change in whose place it is. */
const fieldsAt = new Map<string, Set<() => void>>();
let told = openAt;
editQueue.subscribe(() => {
  valuesNow();
  const before = told;
  told = openAt;
  for (const place of new Set([...before.keys(), ...told.keys()]))
    if (before.get(place) !== told.get(place)) for (const tell of fieldsAt.get(place) ?? []) tell();
});

function followPlace(place: string, listener: () => void) {
  const fields = fieldsAt.get(place) ?? new Set();
  fieldsAt.set(place, fields.add(listener));
  return () => {
    fields.delete(listener);
    if (!fields.size && fieldsAt.get(place) === fields) fieldsAt.delete(place);
  };
}

/**
 * What the signed-in person has typed here, in whatever screen or window, and the record may not hold yet. Other queries
 * than the record's own may answer with an older state.
 */
export function useOpenValue(kind: Kind, id: string, name: string): OpenValue | undefined {
  const place = placeOf({ kind, id, name });
  const follow = useCallback((listener: () => void) => followPlace(place, listener), [place]);
  return useSyncExternalStore(follow, () => told.get(place));
}

/** The field that shows a nameless value tells how it reads. */
export function describeValue(value: OpenValue, words: Pick<Edit, 'label' | 'format'>) {
  const edit = openEdits().find((one) => isSameRecord(one, value) && one.path.join('.') === value.name);
  if (edit) editQueue.describe(edit, words);
}

/** All of one kind, for what is added up of them. */
export function useOpenValues(kind: Kind): readonly OpenValue[] {
  const all = useQueue(valuesNow);
  return useMemo(() => all.filter((one) => one.kind === kind), [all, kind]);
}

/** Calls `listener` whenever the server has taken values of a kind, those that a closed window had left among them. */
export function watchSaved(kind: Kind, listener: () => void) {
  const open = () => new Set(editQueue.edits.filter((edit) => edit.kind === kind && isOpen(edit)));
  let before = open();
  const stop = editQueue.subscribe(() => {
    const now = open();
    const isLess = [...before].some((edit) => !now.has(edit));
    before = now;
    if (isLess) listener();
  });
  return () => void stop();
}

/** Takes a record from a list, so that a value of it can be saved without reading the record first. */
export function takeListed(kind: Kind, record: Fields & { _id: string }, name: string) {
  const { views, field } = kinds[kind];
  const known = queryClient.getQueryData<Fields>([Object.keys(views)[0], { id: record._id }])?.[field];
  if (!known || !(name in known)) receiveRecord(kind, record);
}

/**
 * For pages that hold copies of records themselves: the copy with what the signed-in person has typed into the record and
 * the server may not have yet.
 */
export const withOpenEdits = <Copy extends Fields & { _id: string }>(kind: Kind, copy: Copy): Copy =>
  editQueue.over({ kind, id: copy._id }, copy);

/** Tells of the records of a kind into which the signed-in person has typed since, and of those whose values were refused. */
export function followOpenEdits(kind: Kind, tell: (typed: ReadonlySet<string>, refused: ReadonlySet<string>) => void) {
  let before: readonly Edit[] = [];
  return editQueue.subscribe(() => {
    const now = openEdits().filter((edit) => edit.kind === kind);
    const open = now.filter(({ refusal }) => !refusal);
    const typed = open.filter((edit) => !before.includes(edit));
    const refused = now.filter((edit) => edit.refusal && before.includes(edit));
    before = open;
    if (typed.length + refused.length) tell(new Set(typed.map(({ id }) => id)), new Set(refused.map(({ id }) => id)));
  });
}

/** The changes of the signed-in person that are on their way to the server. */
export function useWaitingEdits(): readonly Edit[] {
  const edits = useQueue(openEdits);
  return useMemo(() => onePerChoice(edits.filter(({ refusal }) => !refusal)), [edits]);
}

const keptLaps = () => keptItems(KEPT_LAPS) as (WaitingLap | null)[];

/** Are there any on this machine, whoever typed them? */
export const hasKeptLaps = () => keptLaps().length > 0;

/** A lap that was added on this machine, with what was typed into it first and since. */
export interface WaitingLap extends Owner {
  readonly runSheetID: string;
  readonly sent: Fields;
  readonly later?: Fields;
  readonly typedAt: number;
  /** In which run, in words. */
  readonly place?: string;
}

let lastLaps: readonly WaitingLap[] = [];
function ownLaps(): readonly WaitingLap[] {
  const laps = keptLaps().filter((lap) => lap !== null && editQueue.isOwn(lap));
  if (!isEqual(laps, lastLaps)) lastLaps = laps as readonly WaitingLap[];
  return lastLaps;
}

/** Other windows keep some, too, and those that are closed leave them. */
function watchKeptLaps(listener: () => void) {
  const round = setInterval(listener, 1000);
  return () => clearInterval(round);
}

/** The laps that the signed-in person has added on this machine and the server doesn't have. */
export const useWaitingLaps = (): readonly WaitingLap[] => useSyncExternalStore(watchKeptLaps, ownLaps);

/** Of values that were chosen as one, the one that says what was chosen stands for all. */
const onePerChoice = (edits: readonly Edit[]) =>
  edits.filter((edit) => {
    if (!edit.choice) return true;
    const all = edits.filter((one) => isTogether(one, edit));
    return edit === (all.findLast(({ label, text }) => label || text) ?? all[0]);
  });

/** What the server has refused, each with its reason. `retryEdit` and `discardEdit` deal with it. */
export function useRefusedEdits(): readonly Edit[] {
  const edits = useQueue(openEdits);
  return onePerChoice(edits.filter(({ refusal }) => refusal));
}

/** Has the server refused a value of this record? Then the record may be gone, or somebody else's. */
export const useHasRefusal = (id: string | null | undefined): boolean =>
  useQueue(() => openEdits().some((edit) => edit.id === id && !!edit.refusal && isTyped(edit)));

/**
 * What the server holds where a value was typed, and the record that it names: beside `tyreSetID` stands `tyreSet`.
 * `tyreFL.tyreID` has `tyreFL.tyre`.
 */
export function standingFor({ path, ...edit }: Omit<Edit, keyof Owner>): { value: Value; record?: Fields | null } {
  const name = path.at(-1) ?? '';
  const record = name.endsWith('ID') && editQueue.standingAt({ ...edit, path: path.with(-1, name.slice(0, -2)) });
  return { value: editQueue.standingAt({ ...edit, path }), ...(record && { record }) };
}

export const retryEdit = (edit: Edit) => editQueue.retry(edit);
export const discardEdit = (edit: Edit) => editQueue.discard(edit);

/** Gives up what was refused at one place of a record. */
export function discardValue(kind: Kind, id: string, path: Path) {
  const edit = openEdits().find(
    (one) =>
      (one.refusal ?? one.doubt) && isTyped(one) && isSameRecord(one, { kind, id }) && isSamePath(one.path, path),
  );
  if (edit) editQueue.discard(edit);
}
