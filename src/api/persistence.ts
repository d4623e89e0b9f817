import { type DehydratedState, dehydrate, hydrate } from '@tanstack/react-query';
import { throttle } from 'es-toolkit';
import { type DBSchema, openDB } from 'idb';
import { logger } from '../frame/base/log.ts';
import { getUserID } from '../frame/base/loginChecks.ts';
import { version } from '../frame/base/version.ts';
import { getHttpUrl } from './endpoints.ts';
import { queryClient } from './queryClient.ts';

const WEEK = 7 * 24 * 3_600_000;
const KEY = 'queries';

interface CacheStore extends DBSchema {
  texts: { key: string; value: string };
}

interface CacheRecord {
  /** The client's version: another one may read the answers differently. */
  buster: string;
  timestamp: number;
  /** Whose answers they are. Nobody else gets to see them. */
  server: string;
  person?: string;
  cacheState: DehydratedState;
}

const store = globalThis.indexedDB
  ? openDB<CacheStore>('velmora-cache', 1, { upgrade: (database) => void database.createObjectStore('texts') })
  : undefined;
store?.catch((error) => logger.error('The cache on this machine is out of reach', error));

const owner = () => ({ server: getHttpUrl(), person: getUserID() });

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

/** Keeps on this machine what the screens show, for the next start. */
export async function saveCache(): Promise<void> {
  if (!store) return;
  const { queries } = dehydrate(queryClient, {
    shouldDehydrateMutation: () => false,
    // An answer stays worth having when a later try has failed. The rows of long lists are not worth the writing, and
    // what nobody has asked for in a week would otherwise be carried from start to start for ever.
    shouldDehydrateQuery: ({ state, meta }) =>
      state.data !== undefined && !meta?.isNotStored && Date.now() - state.dataUpdatedAt <= WEEK,
    serializeData: cleanAnswer,
  });
  const answers = queries.map(({ promise, state, ...query }) => ({
    ...query,
    state: { ...state, status: 'success' as const, error: null, fetchStatus: 'idle' as const },
  }));
  const record: CacheRecord = {
    buster: version,
    timestamp: Date.now(),
    ...owner(),
    cacheState: { mutations: [], queries: answers },
  };
  const writing = (await store).transaction('texts', 'readwrite');
  void writing.store.put(JSON.stringify(record), KEY);
  // A page that is being closed would not live to see the write end, which would undo it.
  writing.commit();
  await writing.done;
}

/** Resolves when the screens can show what they showed last. Newer answers stay. */
export async function restorePersistedCache(): Promise<void> {
  const database = await store;
  const text = await database?.get('texts', KEY);
  if (!database || !text) return;
  const { buster, timestamp, server, person, cacheState } = JSON.parse(text) as CacheRecord;
  const now = owner();
  const isOwn = server === now.server && person === now.person;
  if (isOwn && buster === version && timestamp && Date.now() - timestamp <= WEEK) hydrate(queryClient, cacheState);
  else await database.delete('texts', KEY);
}

export const cacheRestored = restorePersistedCache().catch((error) =>
  logger.error('The cache on this machine could not be read', error),
);

const keepCache = () =>
  saveCache().catch((error) => logger.error('The cache could not be stored on this machine', error));

/** Milliseconds between two saves while a screen shows new answers. */
const ROUND = 15_000;
/** Not every browser tells when it has nothing to do. */
const whenIdle = window.requestIdleCallback ?? setTimeout;
const keepSoon = throttle(() => void whenIdle(keepCache), ROUND, { edges: ['trailing'] });
queryClient.getQueryCache().subscribe(({ type }) => type === 'updated' && keepSoon());

// The last state is written while the page closes, if the browser leaves time for it. It says nothing before, but it
// hides the page first; one that is hidden already is only left.
const keepHidden = () => document.visibilityState === 'hidden' && keepCache();
document.addEventListener('visibilitychange', keepHidden);
addEventListener('pagehide', keepHidden);
