import { hashKey } from '@tanstack/react-query';
import { type DBSchema, openDB } from 'idb';
import { logger } from '../frame/base/log.ts';
import { version } from '../frame/base/version.ts';
import { cacheOwner as owner } from './cacheOwner.ts';
import { isTakenOver } from './endpoints.ts';
import { isSecretName } from './isSecretName.ts';

/** Milliseconds for which an answer is worth having. */
export const WEEK = 7 * 24 * 3_600_000;

/** An answer of the server as this machine keeps it. */
export interface KeptAnswer {
  queryKey: readonly unknown[];
  answer: unknown;
  /** Milliseconds */
  answeredAt: number;
}

/** When the answers were written last, and which of them showed then. */
const HEAD = 'queries';

/** Each answer is an entry of its own, under whose it is. Another version of the client may read it differently. */
type Key = [version: string, server: string, person: string, queryHash: string];
/** Stands among the hashes, which begin with a bracket. */
const ID = 'id';

interface CacheStore extends DBSchema {
  texts: { key: typeof HEAD | Key; value: string };
  /** When they were answered. What is too old is found without a look at the others. */
  ages: { key: Key; value: number; indexes: { age: number } };
}

const store = globalThis.indexedDB
  ? openDB<CacheStore>('velmora-cache', 2, {
      upgrade(database, version) {
        // An earlier client wrote them in another way.
        if (version) database.deleteObjectStore('texts');
        database.createObjectStore('texts');
        // The times themselves are the keys of the index.
        database.createObjectStore('ages').createIndex('age', '');
      },
    })
  : undefined;
store?.catch((error) => logger.error('The cache on this machine is out of reach', error));

const keyOf = (name: string): Key => [...owner(), name];
/** Lists come behind all texts, and an inner list behind all that a list may hold else. */
const ownEntries = () => IDBKeyRange.bound([...owner()], [...owner(), []]);
const foreignEntries = () => [
  IDBKeyRange.bound([], [...owner()], false, true),
  IDBKeyRange.lowerBound([...owner(), []], true),
];

/** Whose entries alone the store holds. */
let keptFor = '';

interface Writer {
  put(key: typeof HEAD | Key, text: string, answeredAt?: number): void;
  remove(which: Key | IDBKeyRange): void;
}

/** Resolves when all that `write` does is on the disk. It fails as a whole. */
async function change(write: (writer: Writer) => void): Promise<void> {
  if (!store || isTakenOver()) return;
  const writing = (await store).transaction(['texts', 'ages'], 'readwrite');
  const [texts, ages] = [writing.objectStore('texts'), writing.objectStore('ages')];
  // One request that fails ends them all, and `done` says so.
  const begin = (request: Promise<unknown>) => void request.catch(() => {});
  const remove: Writer['remove'] = (which) => {
    for (const one of [texts, ages]) begin(one.delete(which));
  };
  if (keptFor !== `${owner()}`) foreignEntries().forEach(remove);
  keptFor = `${owner()}`;
  write({
    put(key, text, answeredAt) {
      begin(texts.put(text, key));
      if (answeredAt !== undefined) begin(ages.put(answeredAt, key as Key));
    },
    remove,
  });
  // A page that is being closed would not live to see the write end, which would undo it.
  writing.commit();
  try {
    await writing.done;
  } catch (error) {
    keptFor = '';
    throw error;
  }
}

/** Without secrets. Most answers have none, which their text tells sooner than a look at each of their values. */
function textOf(kept: KeptAnswer): string {
  const text = JSON.stringify(kept);
  return isSecretName(text) ? JSON.stringify(kept, (name, value) => (isSecretName(name) ? undefined : value)) : text;
}

/** By the hashes of their queries; where there is nothing, what was kept is deleted. `shown` are those on the screen. */
export const keepAnswers = (answers: ReadonlyMap<string, KeptAnswer | undefined>, shown?: readonly string[]) =>
  change(({ put, remove }) => {
    for (const [queryHash, kept] of answers)
      if (kept) put(keyOf(queryHash), textOf(kept), kept.answeredAt);
      else remove(keyOf(queryHash));
    if (shown) put(HEAD, JSON.stringify({ buster: version, timestamp: Date.now(), shown }));
  });

export const forgetAnswers = () => change(({ remove }) => remove(ownEntries()));

/** In the order of the hashes. */
export async function readAnswers(queryHashes: readonly string[]): Promise<(KeptAnswer | undefined)[]> {
  if (!store || !queryHashes.length) return [];
  const forWhom = `${owner()}`;
  const texts = (await store).transaction('texts').store;
  const found = await Promise.all(queryHashes.map((queryHash) => texts.get(keyOf(queryHash))));
  // Somebody else may have signed in while this was read.
  if (forWhom !== `${owner()}`) return [];
  return found.map((text, i) => answerIn(text, queryHashes[i]));
}

/** It may be damaged. */
function answerIn(text: string | undefined, queryHash: string): KeptAnswer | undefined {
  try {
    const kept: KeptAnswer | null = text ? JSON.parse(text) : null;
    const isGood = Array.isArray(kept?.queryKey) && hashKey(kept.queryKey) === queryHash && kept.answer !== undefined;
    return isGood && Date.now() - kept.answeredAt <= WEEK ? kept : undefined;
  } catch {
    return undefined;
  }
}

/** The hashes of what was on the screen when the program was left. */
export async function readShown(): Promise<string[]> {
  try {
    const { shown } = JSON.parse((await (await store)?.get('texts', HEAD)) ?? '{}');
    return Array.isArray(shown) ? shown.filter((one) => typeof one === 'string') : [];
  } catch {
    return [];
  }
}

export async function forgetOldAnswers() {
  const old = await (await store)?.getAllKeysFromIndex('ages', 'age', IDBKeyRange.upperBound(Date.now() - WEEK, true));
  if (old?.length) await change(({ remove }) => old.forEach(remove));
}

/** Tells what is kept here now from what was kept before all of it was deleted. Nothing until it is `made`. */
export async function readStoreID(): Promise<string | undefined> {
  return (await store)?.get('texts', keyOf(ID));
}

export async function makeStoreID(): Promise<string> {
  const id = (await readStoreID()) ?? crypto.getRandomValues(new Uint32Array(2)).join('-');
  await change(({ put }) => put(keyOf(ID), id));
  return id;
}
