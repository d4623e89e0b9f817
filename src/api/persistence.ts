import { type DehydratedState, dehydrate, hydrate } from '@tanstack/react-query';
import { throttle } from 'es-toolkit';
import { type DBSchema, openDB } from 'idb';
import { logger } from '../frame/base/log.ts';
import { version } from '../frame/base/version.ts';
import { whenIdle } from '../frame/base/whenIdle.ts';
import { cacheOwner as owner } from './cacheOwner.ts';
import { queryClient } from './queryClient.ts';

const DAY = 24 * 3_600_000;
const WEEK = 7 * DAY;
/** Where it stands when the rest was written last. */
const HEAD = 'queries';

/** Each answer is an entry of its own, under whose it is. Another version of the client may read it differently. */
type Key = [version: string, server: string, person: string, queryHash: string];

interface CacheStore extends DBSchema {
  texts: { key: typeof HEAD | Key; value: string };
}

type StoredQuery = DehydratedState['queries'][number];

const store = globalThis.indexedDB
  ? openDB<CacheStore>('velmora-cache', 1, { upgrade: (database) => void database.createObjectStore('texts') })
  : undefined;
store?.catch((error) => logger.error('The cache on this machine is out of reach', error));

/** Lists come behind all texts, and an inner list behind all that a list may hold else. */
const ownEntries = () => IDBKeyRange.bound([...owner()], [...owner(), []]);
const foreignEntries = () => [
  IDBKeyRange.bound([], [...owner()], false, true),
  IDBKeyRange.lowerBound([...owner(), []], true),
];

/** Answers that have been looked through. Most of them stay from one save to the next. */
const clean = new WeakMap<object, unknown>();

/** The same value without its passwords and secrets. */
function withoutSecrets(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) {
    const list = value.map(withoutSecrets);
    return list.some((one, i) => one !== value[i]) ? list : value;
  }
  const entries = Object.entries(value);
  const kept = entries
    .filter(([name]) => !/password|secret/i.test(name))
    .map(([name, one]) => [name, withoutSecrets(one)]);
  const isSame = kept.length === entries.length && kept.every(([, one], i) => one === entries[i][1]);
  return isSame ? value : Object.fromEntries(kept);
}

function cleanAnswer(answer: unknown): unknown {
  if (typeof answer !== 'object' || answer === null) return answer;
  if (!clean.has(answer)) clean.set(answer, withoutSecrets(answer));
  return clean.get(answer);
}

/** What has changed since the last save, by query hash. */
const changed = new Set<string>();
/** What the store holds of each answer. A new answer is often equal to the last one, and then the same object. */
const written = new Map<string, { answer: unknown; answeredAt: number }>();
/** Whose answers the store holds. */
let writtenFor = '';

function isWritten({ queryHash, state }: StoredQuery) {
  const before = written.get(queryHash);
  // Its age counts, too, though not to the minute.
  return !!before && before.answer === state.data && state.dataUpdatedAt - before.answeredAt < DAY;
}

/** The answers of these queries as they are stored; the others have none that is worth having. */
function storedQueries(hashes: ReadonlySet<string>): StoredQuery[] {
  const { queries } = dehydrate(queryClient, {
    shouldDehydrateMutation: () => false,
    // An answer stays worth having when a later try has failed. The rows of long lists are not worth the writing, and
    // what nobody has asked for in a week would otherwise be carried from start to start for ever.
    shouldDehydrateQuery: ({ queryHash, state, meta }) =>
      hashes.has(queryHash) &&
      state.data !== undefined &&
      !meta?.isNotStored &&
      Date.now() - state.dataUpdatedAt <= WEEK,
    serializeData: cleanAnswer,
  });
  return queries.map(({ promise, state, ...query }) => ({
    ...query,
    state: { ...state, status: 'success' as const, error: null, fetchStatus: 'idle' as const },
  }));
}

/** Keeps on this machine what the screens show, for the next start. Only what has changed is written. */
export async function saveCache(): Promise<void> {
  if (!store) return;
  const database = await store;
  const isFirst = writtenFor !== `${owner()}`;
  if (isFirst) {
    written.clear();
    for (const { queryHash } of queryClient.getQueryCache().getAll()) changed.add(queryHash);
  }
  const answers = new Map(storedQueries(changed).map((query) => [query.queryHash, query]));
  const writing = database.transaction('texts', 'readwrite');
  if (isFirst) for (const range of foreignEntries()) void writing.store.delete(range);
  for (const queryHash of changed) {
    const query = answers.get(queryHash);
    if (query && isWritten(query)) continue;
    const key: Key = [...owner(), queryHash];
    if (query) void writing.store.put(JSON.stringify(query), key);
    else void writing.store.delete(key);
    if (query) written.set(queryHash, { answer: query.state.data, answeredAt: query.state.dataUpdatedAt });
    else written.delete(queryHash);
  }
  changed.clear();
  writtenFor = `${owner()}`;
  void writing.store.put(JSON.stringify({ buster: version, timestamp: Date.now() }), HEAD);
  // A page that is being closed would not live to see the write end, which would undo it.
  writing.commit();
  try {
    await writing.done;
  } catch (error) {
    // The next save writes all of it.
    writtenFor = '';
    throw error;
  }
}

/** Resolves when the screens can show what they showed last. Newer answers stay. */
export async function restorePersistedCache(): Promise<void> {
  const database = await store;
  if (!database) return;
  const forWhom = `${owner()}`;
  const range = ownEntries();
  const [keys, texts] = await Promise.all([database.getAllKeys('texts', range), database.getAll('texts', range)]);
  const queries: StoredQuery[] = [];
  for (const [i, text] of texts.entries()) {
    const queryHash = keys[i][3];
    const query = readQuery(text);
    // The next save deletes what is damaged or too old.
    if (query?.queryHash !== queryHash) changed.add(queryHash);
    else {
      queries.push(query);
      written.set(queryHash, { answer: query.state.data, answeredAt: query.state.dataUpdatedAt });
    }
  }
  // Somebody else may have signed in while this was read.
  if (forWhom !== `${owner()}`) return written.clear();
  writtenFor = forWhom;
  hydrate(queryClient, { mutations: [], queries });
}

function readQuery(text: string): StoredQuery | undefined {
  try {
    const query: StoredQuery = JSON.parse(text);
    if (!Array.isArray(query.queryKey) || !(Date.now() - query.state.dataUpdatedAt <= WEEK)) return undefined;
    // Nobody has told this page what has changed since.
    return { ...query, state: { ...query.state, isInvalidated: true } };
  } catch {
    return undefined;
  }
}

export const cacheRestored = restorePersistedCache().catch((error) =>
  logger.error('The cache on this machine could not be read', error),
);

const keepCache = () =>
  saveCache().catch((error) => logger.error('The cache could not be stored on this machine', error));

/** Milliseconds between two saves while a screen shows new answers. */
const ROUND = 15_000;
const keepSoon = throttle(() => void whenIdle(keepCache), ROUND, { edges: ['trailing'] });
queryClient.getQueryCache().subscribe((event) => {
  const isNew = event.type === 'updated' && event.action.type === 'success';
  if (!isNew && event.type !== 'removed') return;
  changed.add(event.query.queryHash);
  keepSoon();
});

// The last state is written while the page closes, if the browser leaves time for it. It says nothing before, but it
// hides the page first; one that is hidden already is only left.
const keepHidden = () => document.visibilityState === 'hidden' && keepCache();
document.addEventListener('visibilitychange', keepHidden);
addEventListener('pagehide', keepHidden);
