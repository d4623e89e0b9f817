import { isEqual, toMerged } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import { logger } from '../../frame/base/log.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import { config_default } from '../../frame/base/settings.ts';
import { getHttpUrl } from '../endpoints.ts';
import { fetcher, ServerRefusal } from '../fetcher.ts';
import { queryClient } from '../queryClient.ts';
import type { Edit, Owner, RecordName } from './edit.ts';
import { EditQueue } from './edit-queue.ts';
import { browserEditStore, KEPT_LAPS, keptItems } from './edit-store.ts';
import { type Kind, kinds } from './kinds.ts';
import { type Fields, type Path, recordOf, type Value } from './record-path.ts';

/** Milliseconds after which a request counts as cut off. */
const TIMEOUT = 20_000;
/** Milliseconds between two looks for what closed windows have left. */
const ROUND = 5_000;

export const editQueue = new EditQueue({
  kinds,
  client: queryClient,
  store: browserEditStore(),
  owner() {
    const person = getUserID();
    return person ? { server: getHttpUrl(), person } : null;
  },
  request: (document, variables) => fetcher(document, variables, { signal: AbortSignal.timeout(TIMEOUT) })(),
  isRefusal: (error) => error instanceof ServerRefusal && !error.message.startsWith('You must be logged in'),
});

/**
 * Calls `send` whenever it may be time to send what closed windows have left: now and then, when the network is back, and
 * when somebody signs in.
 */
export function keepSendingLeftovers(send: () => Promise<unknown>) {
  const sendNow = () => send().catch((error) => logger.error('What other windows have left is out of reach', error));
  void sendNow();
  setInterval(sendNow, ROUND);
  addEventListener('online', sendNow);
  config_default.onDidChange('security.jwt', () => {
    if (config_default.get('security.jwt')) void sendNow();
  });
}

keepSendingLeftovers(() => editQueue.resume());

config_default.onDidChange('security.jwt', () => {
  if (config_default.get('security.jwt')) return;
  const count = editQueue.edits.filter(isOpen).length;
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
export const saveValue = (
  kind: Kind,
  id: string,
  path: Path,
  value: Value,
  typing?: Pick<Edit, 'text' | 'isForwarded'>,
): Promise<void> => editQueue.save(kind, { id, record: recordOf(path, value) }, typing);

/** The same for several values of one record, which go to the server together. */
export const saveValues = (kind: Kind, id: string, values: readonly (readonly [Path, Value])[]): Promise<void> => {
  const record = values.reduce<Fields>((all, [path, value]) => toMerged(all, recordOf(path, value)), {});
  return editQueue.save(kind, { id, record });
};

/** Takes in a record that the server has pushed. What this person has typed and not yet saved stays over it. */
export const receiveRecord = (kind: Kind, record: Fields & { _id: string }) => editQueue.receive(kind, record);

/** Under which key the records of a query are edited, if they are. */
export const kindOfQuery = (name: string) => (Object.keys(kinds) as Kind[]).find((kind) => kinds[kind].query === name);

const isOpen = (edit: Edit) => editQueue.stateOf(edit) !== 'saved';
const isOwn = ({ server, person }: Owner) => person === getUserID() && server === getHttpUrl();

/** Resolves when the server has all that was typed for this record, or has refused it. */
export function whenSaved(id: string): Promise<void> {
  const isOnItsWay = () => editQueue.edits.some((edit) => edit.id === id && !edit.refusal && isOpen(edit));
  return new Promise((resolve) => {
    if (!isOnItsWay()) return resolve();
    const stop = editQueue.subscribe(() => {
      if (isOnItsWay()) return;
      stop();
      resolve();
    });
  });
}

let lastEdits: readonly Edit[] = [];
let lastOpen: readonly Edit[] = [];
function openEdits(): readonly Edit[] {
  if (lastEdits !== editQueue.edits) {
    lastEdits = editQueue.edits;
    const open = lastEdits.filter((edit) => isOpen(edit) && isOwn(edit));
    if (open.length || lastOpen.length) lastOpen = open;
  }
  return lastOpen;
}

const useQueue = <Result>(read: () => Result): Result => useSyncExternalStore(editQueue.subscribe, read);

/** A value that was typed into a field, until the record is known to hold it. */
interface OpenValue extends RecordName {
  readonly name: string;
  readonly value: Value;
  readonly refusal?: string;
}

let openIn: readonly Edit[] = [];
let openValues: readonly OpenValue[] = [];

function valuesNow(): readonly OpenValue[] {
  if (openIn === editQueue.edits) return openValues;
  openIn = editQueue.edits;
  const before = openValues;
  openValues = openIn.filter(isOwn).map(({ kind, id, path, value, refusal }) => {
    const now = { kind, id, name: path.join('.'), value, refusal };
    return before.find((one) => isEqual(one, now)) ?? now;
  });
  return openValues;
}

/**
 * What the signed-in person has typed here and the record may not hold yet. For fields in long lists: the lists are read
 * by queries of their own, which may answer with an older state. There are thousands of such fields and few such values.
 */
export const useOpenValue = (kind: Kind, id: string, name: string) =>
  useQueue(() => valuesNow().find((one) => one.id === id && one.name === name && one.kind === kind));

/** Takes a record from a list, so that a value of it can be saved without reading the record first. */
export function takeListed(kind: Kind, record: Fields & { _id: string }, name: string) {
  const { query, field } = kinds[kind];
  const known = queryClient.getQueryData<Fields>([query, { id: record._id }])?.[field];
  if (!known || !(name in known)) receiveRecord(kind, record);
}

/** How many values of the signed-in person are on their way to the server. */
export const useWaitingEdits = (): number => useQueue(() => openEdits().filter(({ refusal }) => !refusal).length);

/** Are there any on this machine, whoever typed them? */
export const hasKeptLaps = () => keptItems(KEPT_LAPS).length > 0;

const countKeptLaps = () => (keptItems(KEPT_LAPS) as (Owner | null)[]).filter((lap) => lap && isOwn(lap)).length;

/** Other windows keep some, too, and those that are closed leave them. */
function watchKeptLaps(listener: () => void) {
  const round = setInterval(listener, 1000);
  return () => clearInterval(round);
}

/** How many laps the signed-in person has added on this machine that the server doesn't have. */
export const useWaitingLaps = (): number => useSyncExternalStore(watchKeptLaps, countKeptLaps);

/** Values that the server has refused, each with its reason. `retryEdit` and `discardEdit` deal with them. */
export function useRefusedEdits(): readonly Edit[] {
  const edits = useQueue(openEdits);
  return edits.filter(({ refusal }) => refusal);
}

export const retryEdit = (edit: Edit) => editQueue.retry(edit);
export const discardEdit = (edit: Edit) => editQueue.discard(edit);
