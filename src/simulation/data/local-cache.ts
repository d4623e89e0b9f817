import { pick, pickBy } from 'es-toolkit';
import { cacheOwner } from '../../api/cacheOwner.ts';
import { ownData } from '../../frame/ownData.ts';
import type { Choices, HeldChannels, Records, SimulationData } from './simulation-data.ts';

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

/** What this machine keeps of the page. The values of the channels, megabytes of them, are written once and by themselves. */
export function createLocalCache() {
  const own = ownData('simulation');
  // After a reload each window has its own slots again, and a new window the last ones.
  const ownKey = ['simulation', ...cacheOwner().slice(1)].join(' ');

  async function readChoices(): Promise<Partial<Choices>> {
    const left = sessionStorage.getItem(ownKey);
    return left ? JSON.parse(left) : pickBy(await own.readChoices(CHOICES), Boolean);
  }

  return {
    async read(): Promise<Partial<Choices & Records>> {
      const records = RECORDS.map(async (name) => [name, await own.readRecord('records', name)]);
      const [choices, ...entries] = await Promise.all([readChoices(), ...records]);
      return { ...choices, ...Object.fromEntries(entries.filter(([, value]) => value)) };
    },

    /** Called at each change. */
    keep(state: SimulationData, before: SimulationData) {
      const chosen = CHOICES.filter((name) => state[name] !== before[name]);
      if (chosen.length > 0) {
        sessionStorage.setItem(ownKey, JSON.stringify(pick(state, CHOICES)));
        void own.keepChoices(pick(state, chosen));
      }
      for (const name of RECORDS) if (state[name] !== before[name]) void put('records', name, state[name]);
    },

    readChannels: (id: string): Promise<HeldChannels | undefined> => own.readRecord('channels', id),
    keepChannels: (id: string, channels: HeldChannels) => put('channels', id, channels),
    forgetChannels: (ids: readonly string[]) =>
      own.writeRecords(({ remove }) => {
        for (const id of ids) remove('channels', id);
      }),
  };

  async function put(kind: Kind, id: string, value: unknown) {
    try {
      await own.writeRecords((records) => records.put(kind, id, value));
    } catch (error) {
      // The next visit reads it from the server.
      console.error('Error saving to IndexDB: ', error);
    }
  }
}
