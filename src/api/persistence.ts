import { hydrate, type Query } from '@tanstack/react-query';
import { logger } from '../frame/base/log.ts';
import { config_default } from '../frame/base/settings.ts';
import { whenIdle } from '../frame/base/whenIdle.ts';
import {
  forgetAnswers,
  forgetOldAnswers,
  type KeptAnswer,
  keepAnswers,
  readAnswers,
  readShown,
  WEEK,
} from './answer-store.ts';
import { cacheOwner as owner } from './cacheOwner.ts';
import { displaced, queryClient } from './queryClient.ts';

const DAY = 24 * 3_600_000;
const cache = queryClient.getQueryCache();

/** What has changed since the last save, by query hash; nothing where the answer is gone. */
const changed = new Map<string, Query | undefined>();
/** To whom that belongs. */
let changedFor = `${owner()}`;

/** What is kept of each answer. A new answer is often equal to the last one, and then the same object. */
let written = new WeakMap<Query, { answer: unknown; answeredAt: number }>();

function isWritten(query: Query) {
  const before = written.get(query);
  const { data, dataUpdatedAt } = query.state;
  // Its age counts, too, though not to the minute.
  return !!before && before.answer === data && dataUpdatedAt - before.answeredAt < DAY;
}

const toKeep = ({ queryKey, state }: Query): KeptAnswer => ({
  queryKey,
  answer: state.data,
  answeredAt: state.dataUpdatedAt,
});

/** An answer stays worth having when a later try has failed. The rows of long lists are not worth the writing. */
const isWorthKeeping = ({ state, meta }: Query) =>
  state.data !== undefined && !meta?.isNotStored && Date.now() - state.dataUpdatedAt <= WEEK;

function forgetOthers() {
  if (changedFor === `${owner()}`) return;
  changedFor = `${owner()}`;
  changed.clear();
}

const shownNow = () =>
  cache.getAll().flatMap((query) => (query.getObserversCount() && isWorthKeeping(query) ? [query.queryHash] : []));

/** Writes what has changed, until `hasTime` says no. */
async function saveSome(hasTime: () => boolean): Promise<void> {
  forgetOthers();
  const answers = new Map<string, KeptAnswer | undefined>();
  const begun = new Map<string, Query | undefined>();
  for (const [queryHash, query] of changed) {
    if (!hasTime()) break;
    changed.delete(queryHash);
    if (query && (!isWorthKeeping(query) || isWritten(query))) continue;
    begun.set(queryHash, query);
    answers.set(queryHash, query && toKeep(query));
    if (query) written.set(query, { answer: query.state.data, answeredAt: query.state.dataUpdatedAt });
  }
  try {
    await keepAnswers(answers, shownNow());
  } catch (error) {
    for (const [queryHash, query] of begun) {
      if (query) written.delete(query);
      if (!changed.has(queryHash)) changed.set(queryHash, query);
    }
    throw error;
  }
}

/** Keeps on this machine what the screens show, for the next start. Only what has changed is written. */
export const saveCache = () => saveSome(() => true);

/** Forgets all that came from the server. What shows stays, and is asked for anew. */
export async function emptyCache(): Promise<void> {
  await queryClient.cancelQueries();
  queryClient.removeQueries({ type: 'inactive' });
  written = new WeakMap();
  changed.clear();
  for (const query of cache.getAll()) changed.set(query.queryHash, query);
  await forgetAnswers();
  await saveCache();
  void queryClient.invalidateQueries();
}

/** Nobody has told this page what has changed since, and it has not asked itself. */
const stateOf = ({ answer, answeredAt }: KeptAnswer) => ({
  data: answer,
  dataUpdatedAt: answeredAt,
  dataUpdateCount: 0,
  isInvalidated: true,
  error: null,
  errorUpdatedAt: 0,
  errorUpdateCount: 0,
  fetchFailureCount: 0,
  fetchFailureReason: null,
  fetchMeta: null,
  fetchStatus: 'idle' as const,
  status: 'success' as const,
});

const listeners = new Set<(query: Query) => void>();
/** Tells of answers that this machine had kept, which the screens show from now on. */
export const onFound = (listener: (query: Query) => void) => void listeners.add(listener);

/** Puts what is kept under these hashes into the cache. Newer answers stay. */
async function find(queryHashes: readonly string[]) {
  const found = await readAnswers(queryHashes);
  const queries = found.flatMap((stored, i) => {
    const queryHash = queryHashes[i];
    const unsaved = changed.get(queryHash);
    const kept = unsaved ? toKeep(unsaved) : changed.has(queryHash) ? undefined : stored;
    const isMissing = cache.get(queryHash)?.state.data === undefined;
    if (!kept || !isMissing) return [];
    return { queryKey: kept.queryKey, queryHash, state: stateOf(kept), dehydratedAt: kept.answeredAt };
  });
  hydrate(queryClient, { queries });
  for (const { queryHash } of queries) {
    const query = cache.get(queryHash);
    if (!query) continue;
    written.set(query, { answer: query.state.data, answeredAt: query.state.dataUpdatedAt });
    for (const listener of listeners) listener(query);
  }
}

const report = (text: string) => (error: unknown) => logger.error(text, error);
const reportUnreadable = report('The cache on this machine could not be read');

/** Those for which this machine has been asked. */
const asked = new WeakSet<Query>();
let wanted: string[] = [];

/** What a screen asks for and the page doesn't have, this machine may: it shows until the server has answered. */
function want(query: Query) {
  if (query.state.data !== undefined || asked.has(query)) return;
  asked.add(query);
  // All that is drawn together is read together.
  if (!wanted.length)
    queueMicrotask(() => {
      find(wanted).catch(reportUnreadable);
      wanted = [];
    });
  wanted.push(query.queryHash);
}

/** Resolves when the screens can show what they showed last. */
export const restorePersistedCache = async () => find(await readShown());
export const cacheRestored = restorePersistedCache().catch(reportUnreadable);

const reportUnwritten = report('The cache could not be stored on this machine');
const keepCache = () => saveCache().catch(reportUnwritten);

/** Milliseconds of writing after which a key or click has its turn. */
const TURN = 10;

async function keepInTurns() {
  // All may have been written since, while the page was hidden.
  if (!changed.size) return;
  const end = performance.now() + TURN;
  await saveSome(() => performance.now() < end);
  if (changed.size) whenIdle(keepNow);
}
const keepNow = () => void keepInTurns().catch(reportUnwritten);

/** Milliseconds between two saves while a screen shows new answers. The first comes sooner: some look in for a moment. */
let round = 3_000;
let isDue = false;
function keepSoon() {
  if (isDue) return;
  isDue = true;
  setTimeout(() => {
    isDue = false;
    round = 15_000;
    whenIdle(keepNow);
  }, round);
}

cache.subscribe((event) => {
  const { type, query } = event;
  if (query.meta?.isNotStored) return;
  if (type === 'added' || type === 'observerAdded') return want(query);
  const isNew = type === 'updated' && event.action.type === 'success';
  if (!isNew && type !== 'removed') return;
  forgetOthers();
  // What only had to make room here stays on this machine.
  if (isNew) changed.set(query.queryHash, query);
  else if (!displaced.has(query)) changed.set(query.queryHash, undefined);
  keepSoon();
});

// The last state is written while the page closes, if the browser leaves time for it. It says nothing before, but it
// hides the page first; one that is hidden already is only left.
const keepHidden = () => document.visibilityState === 'hidden' && keepCache();
document.addEventListener('visibilitychange', keepHidden);
addEventListener('pagehide', keepHidden);
// At the first word of somebody else, and of nobody, what this machine had for the last person goes.
config_default.onDidChange('security.jwt', keepCache);

void cacheRestored.then(() => whenIdle(() => void forgetOldAnswers().catch(reportUnwritten)));
