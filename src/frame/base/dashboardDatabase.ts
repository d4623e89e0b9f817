import { openDB } from 'idb';

const NAME = 'Velmora';
export const STORES = [
  'carOverview',
  'customSimulationSettings',
  'kpiDashboard',
  'bopTracker',
  'jsonAnalyser',
  'protocolDashboard',
  'simulation',
] as const;

export type StoreName = (typeof STORES)[number];

function open() {
  const opening = openDB(NAME, 6, {
    upgrade(database) {
      for (const store of STORES) if (!database.objectStoreNames.contains(store)) database.createObjectStore(store);
    },
    // Another window deletes the database. Until all have closed it, nobody could open it again.
    blocking(_, __, { target }) {
      (target as IDBDatabase).close();
      vlmIdb = open();
    },
  });
  // Whoever reads hears of it. Without this, a browser that refuses a database reports it as nobody's error.
  opening.catch(() => {});
  return opening;
}

/** What the analysis pages keep on this machine. */
export let vlmIdb = open();

/** By what a layout is intended for. */
const storeOf = {
  KPI: 'kpiDashboard',
  SETUPOVERVIEW: 'carOverview',
  SIMULATION: 'simulation',
  RUNSHEET: 'protocolDashboard',
  BOP: 'bopTracker',
  REPORT: 'bopTracker',
  SETUPSHEET: 'bopTracker',
  SETUPSANDBOX: 'bopTracker',
} satisfies Record<string, StoreName>;

export function returnStoreNameForFlexLayoutIntention(intention: keyof typeof storeOf): StoreName {
  const store = storeOf[intention];
  if (!store) throw new Error(`Didn't expect to get here, got: ${intention}`);
  return store;
}

export const loadDatabase =
  (store: StoreName, keys: readonly string[]) => async (): Promise<Record<string, unknown>> => {
    const database = await vlmIdb;
    return Object.fromEntries(await Promise.all(keys.map(async (key) => [key, await database.get(store, key)])));
  };

export const loadFullObjectStore = (store: StoreName) => async (): Promise<Record<string, unknown>> => {
  const reading = (await vlmIdb).transaction(store).store;
  const [keys, values] = await Promise.all([reading.getAllKeys(), reading.getAll()]);
  return Object.fromEntries(keys.map((key, i) => [String(key), values[i]]));
};

/** Resolves when all is stored. A value that can't be stored is reported and doesn't stop the others. */
export async function saveFullObjectStore(store: StoreName, object: Record<string, unknown>) {
  const report = (error: unknown) => console.error('Error saving to IndexDB: ', error);
  try {
    const database = await vlmIdb;
    await Promise.all(Object.entries(object).map(([key, value]) => database.put(store, value, key).catch(report)));
  } catch (error) {
    report(error);
  }
}

/** All windows go on with an empty one. */
export function clearVelmoraDb() {
  indexedDB.deleteDatabase(NAME);
}
