import { mapKeys } from 'es-toolkit';
import { cacheOwner, whenPersonChanges } from '../api/cacheOwner.ts';
import { isTakenOver } from '../api/endpoints.ts';
import { loadDatabase, STORES, type StoreName, saveFullObjectStore, vlmIdb } from './base/dashboardDatabase.ts';
import { downloadFile } from './base/downloadFile.ts';
import { logger } from './base/log.ts';
import { whenIdle } from './base/whenIdle.ts';

interface Writer {
  put(kind: string, id: string, value: unknown): void;
  remove(kind: string, id: string): void;
}

/** For records that every version of the client reads in the same way. */
export const ANY_VERSION = '';

/**
 * What a page keeps on this machine, of one person on one server. Choices wait until that person is back. Records came
 * from the server or from a file, and go as soon as somebody else is signed in, or nobody.
 */
export function ownData(storeName: StoreName, edition?: typeof ANY_VERSION) {
  const owner = cacheOwner();
  const [version, ...whose] = owner;
  const choiceKey = (name: string) => [name, ...whose].join(' ');
  const recordKey = (kind: string, ...id: string[]) => [kind, edition ?? version, ...whose, ...id];
  const isHere = () => `${cacheOwner()}` === `${owner}` && !isTakenOver();

  async function readChoices(names: readonly string[]): Promise<Record<string, unknown>> {
    const stored = await loadDatabase(storeName, names.map(choiceKey))();
    return Object.fromEntries(names.map((name) => [name, stored[choiceKey(name)]]));
  }
  const keepChoices = (choices: object) =>
    saveFullObjectStore(
      storeName,
      mapKeys(choices, (_, name) => choiceKey(name)),
    );

  return {
    readChoices,
    keepChoices,

    /** Earlier versions kept some choices for whoever came. The first who asks for one takes it over. */
    async readChoice(name: string): Promise<unknown> {
      const { [name]: own } = await readChoices([name]);
      if (own !== undefined) return own;
      const { [name]: left } = await loadDatabase(storeName, [name])();
      if (left === undefined) return undefined;
      await keepChoices({ [name]: left });
      await (await vlmIdb).delete(storeName, name);
      return left;
    },

    readRecord: async (kind: string, id: string) => (await vlmIdb).get(storeName, recordKey(kind, id)),
    readRecords: async (kind: string) =>
      (await vlmIdb).getAll(storeName, IDBKeyRange.bound(recordKey(kind), [...recordKey(kind), []])),

    /** All that `write` does, or nothing. Also nothing once the person has left: their page may still be writing. */
    async writeRecords(write: (writer: Writer) => void) {
      const database = await vlmIdb;
      if (!isHere()) return;
      const writing = database.transaction(storeName, 'readwrite');
      // One that fails ends them all, and `done` says so.
      const begin = (request: Promise<unknown>) => void request.catch(() => {});
      write({
        put: (kind, id, value) => begin(writing.store.put(value, recordKey(kind, id))),
        remove: (kind, id) => begin(writing.store.delete(recordKey(kind, id))),
      });
      await writing.done;
    },
  };
}

/** Whose is it? A choice has a text as its key, and a record a list. */
function isOwn(key: IDBValidKey): boolean {
  const [version, ...whose] = cacheOwner();
  if (!Array.isArray(key)) return `${key}`.endsWith(` ${whose.join(' ')}`);
  return [version, ANY_VERSION].includes(`${key[1]}`) && `${key.slice(2, 4)}` === `${whose}`;
}

async function forgetForeign() {
  const database = await vlmIdb;
  for (const name of STORES) {
    const { store, done } = database.transaction(name, 'readwrite');
    const records = await store.getAllKeys(IDBKeyRange.lowerBound([]));
    for (const key of records) if (!isOwn(key)) void store.delete(key);
    // An earlier version kept a file there, and nobody knows whose.
    if (name === 'jsonAnalyser') void store.delete('data');
    await done;
  }
}
const forget = () =>
  void forgetForeign().catch((error) => logger.error('What others have loaded could not be deleted', error));
whenPersonChanges(forget);
whenIdle(forget);

/** Downloads what the pages keep here of the signed-in person as one JSON file. */
export async function exportDbToJson(name = 'velmora-debug') {
  const database = await vlmIdb;
  const all = await Promise.all(
    STORES.map(async (store) => {
      const reading = database.transaction(store).store;
      const [keys, values] = await Promise.all([reading.getAllKeys(), reading.getAll()]);
      return [store, values.filter((_, i) => isOwn(keys[i]))];
    }),
  );
  const text = JSON.stringify(Object.fromEntries(all));
  downloadFile(`${name}-${new Date().toISOString()}.json`, text, 'application/json');
}
