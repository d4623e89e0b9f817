import { pick } from 'es-toolkit';
import { cacheOwner } from '../../api/cacheOwner.ts';
import { loadDatabase, saveFullObjectStore, vlmIdb } from '../../frame/base/dashboardDatabase.ts';
import type { Choices, HeldChannels, Records, SimulationData } from './simulation-data.ts';

const STORE = 'simulation';
const CHOICES = [
  'runSlots',
  'setupSlots',
  'ambientConditions',
  'selectedAmbientConditions',
  'selectedEvents',
] as const satisfies (keyof Choices)[];
const RECORDS = ['runs', 'setups', 'results'] as const satisfies (keyof Records)[];

/** Of one kind under the id, or the name, of each */
type Kind = 'records' | 'channels';

/**
 * What this machine keeps of the page, for one person on one server. The values of the channels, megabytes of them, are
 * written once and by themselves. What was loaded for somebody else is deleted; their choices wait for them.
 */
export function createLocalCache() {
  const [version, ...whose] = cacheOwner();
  const choiceKey = (name: string) => [name, ...whose].join(' ');
  const recordKey = (kind: Kind, id: string) => [kind, version, ...whose, id];
  // After a reload each window has its own slots again, and a new window the last ones.
  const ownKey = choiceKey('simulation');

  async function readChoices(): Promise<Partial<Choices>> {
    const own = sessionStorage.getItem(ownKey);
    if (own) return JSON.parse(own);
    const stored = await loadDatabase(STORE, CHOICES.map(choiceKey))();
    const entries = CHOICES.map((name) => [name, stored[choiceKey(name)]]);
    return Object.fromEntries(entries.filter(([, value]) => value));
  }

  async function deleteForeign() {
    const database = await vlmIdb;
    for (const kind of ['records', 'channels']) {
      void database.delete(STORE, IDBKeyRange.bound([kind], [kind, version, ...whose], false, true));
      void database.delete(STORE, IDBKeyRange.bound([kind, version, ...whose, []], [kind, []], true));
    }
  }

  return {
    async read(): Promise<Partial<Choices & Records>> {
      const database = await vlmIdb;
      const records = RECORDS.map(async (name) => [name, await database.get(STORE, recordKey('records', name))]);
      const [choices, ...entries] = await Promise.all([readChoices(), ...records]);
      void deleteForeign().catch(() => {});
      return { ...choices, ...Object.fromEntries(entries.filter(([, value]) => value)) };
    },

    /** Called at each change. */
    keep(state: SimulationData, before: SimulationData) {
      const chosen = CHOICES.filter((name) => state[name] !== before[name]);
      if (chosen.length > 0) {
        sessionStorage.setItem(ownKey, JSON.stringify(pick(state, CHOICES)));
        void saveFullObjectStore(STORE, Object.fromEntries(chosen.map((name) => [choiceKey(name), state[name]])));
      }
      for (const name of RECORDS) if (state[name] !== before[name]) void put('records', name, state[name]);
    },

    async readChannels(id: string): Promise<HeldChannels | undefined> {
      return (await vlmIdb).get(STORE, recordKey('channels', id));
    },
    keepChannels: (id: string, channels: HeldChannels) => put('channels', id, channels),
    async forgetChannels(ids: readonly string[]) {
      const database = await vlmIdb;
      for (const id of ids) void database.delete(STORE, recordKey('channels', id));
    },
  };

  async function put(kind: Kind, id: string, value: unknown) {
    try {
      await (await vlmIdb).put(STORE, value, recordKey(kind, id));
    } catch (error) {
      // The next visit reads it from the server.
      console.error('Error saving to IndexDB: ', error);
    }
  }
}
