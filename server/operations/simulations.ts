import type { ComputedFields, Context, Operations } from '../context.ts';
import { isOwn } from '../rights.ts';
import type { Change, Fields, Stored } from '../store.ts';
import { create, find, newId, remove, removeMany, update } from '../write.ts';

const CONFIGS = [
  { canopyID: 'baseline-car', name: 'Baseline car', simVersion: '1.0' },
  { canopyID: 'low-drag', name: 'Low drag', simVersion: '1.1' },
];

export const operations: Operations = {
  addSimResult({ record }, context) {
    const weather = context.store.get('RunSheet', record.runSheetID)?.weather ?? {};
    const { TAir: TAmbient, pAmbient, rHumidity } = weather;
    const given = Object.fromEntries(Object.entries(record).filter(([, value]) => value != null));
    const requesterID = context.claims?.sub;
    const result = create(context, 'SimResult', { TAmbient, pAmbient, rHumidity, requesterID, ...given });
    return { recordId: result._id };
  },

  removeSimResult({ _id }, context) {
    checkRequester(context, find(context, 'SimResult', _id));
    return { recordId: remove(context, 'SimResult', _id)._id };
  },

  /** The screens send `_id: {in: ids}`. A list that is missing must not mean all. */
  removeManySimResults({ filter }, context) {
    const ids: string[] = filter?._operators?._id?.in ?? [];
    for (const id of ids) checkRequester(context, context.store.get('SimResult', id));
    return { numAffected: removeMany(context, 'SimResult', ids) };
  },

  findCanopyConfigs({ nameFilter }) {
    const wanted = (nameFilter ?? '').toLowerCase();
    return CONFIGS.filter(({ name }) => name.toLowerCase().includes(wanted));
  },
};

function checkRequester(context: Context, result: Stored | undefined) {
  if (result && !isOwn(context, result.requesterID)) {
    throw new Error('Only an administrator may delete the simulation results of others');
  }
}

export const fields: ComputedFields = {
  'SimResult.isCarSetupChanged': ({ carSetupID, createdAt, carSetupModifiedAt }, _, { store }) =>
    (store.get('CarSetup', carSetupID)?.updatedAt ?? '') > (carSetupModifiedAt ?? createdAt),
};

/**
 * Stands in for the simulation service: what is queued runs for a moment and gets a result. It also takes up what a
 * stopped server left behind. Gives the function that ends it.
 */
export function runSimulations(context: Context, delay = 700): () => void {
  const { store } = context;
  const timers = new Set<NodeJS.Timeout>();
  const later = (id: string, step: (result: Stored) => void) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      const result = store.get('SimResult', id);
      try {
        if (result) store.transaction(() => step(result));
      } catch (error) {
        // Nobody waits for an answer here, and an error would end the server.
        console.error(error);
      }
    }, delay);
    timers.add(timer);
  };
  const finish = (result: Stored) => {
    update(context, 'SimResult', result._id, { status: 'COMPLETE', ...resultOf(context, result) });
    log(context, result, 'finished');
  };
  const start = (result: Stored) => {
    update(context, 'SimResult', result._id, { status: 'RUNNING' });
    log(context, result, 'started');
    later(result._id, finish);
  };
  const listener = ({ collection, id, before, after }: Change) => {
    if (collection === 'SimResult' && after?.status === 'QUEUED' && before?.status !== 'QUEUED') later(id, start);
  };
  store.events.on('change', listener);
  for (const { _id, status } of store.all('SimResult')) {
    if (status === 'QUEUED' || status === 'RUNNING') later(_id, start);
  }
  return () => {
    store.events.off('change', listener);
    for (const timer of timers) clearTimeout(timer);
  };
}

function log(context: Context, { simType, requesterID }: Stored, what: string) {
  const message = `Simulation ${simType} ${what}`;
  create(context, 'Log', { serviceSource: 'CANOPY', logLevel: 'INFO', message, userID: requesterID });
}

function resultOf({ store }: Context, { simType, carSetupID, specificationID }: Stored): Fields {
  const setup = store.get('CarSetup', carSetupID);
  const carSetupModifiedAt = setup?.updatedAt;
  if (simType === 'MODEL_REQUEST') {
    const model = setup ?? store.get('AnySpecification', specificationID) ?? {};
    return { carSetupModifiedAt, statusMessage: JSON.stringify(model) };
  }
  return { carSetupModifiedAt, data: steadyState(setup) };
}

/** Speed, and how far the car squats with it: downforce grows with the square, the springs give way in line. */
export function steadyState(setup: Fields | undefined): Fields[] {
  const speeds = Array.from({ length: 40 }, (_, index) => 10 + 2 * index);
  const rideHeight = (end: 'front' | 'rear', atRest: number, squat: number) =>
    speeds.map((speed) => Number(((setup?.[end]?.hRide ?? atRest) - squat * speed ** 2).toFixed(5)));
  const channels = {
    vCar: { unit: 'm/s', channelValue: speeds },
    hRideF: { unit: 'm', channelValue: rideHeight('front', 0.055, 2.2e-6) },
    hRideR: { unit: 'm', channelValue: rideHeight('rear', 0.065, 3.1e-6) },
  };
  return Object.entries(channels).map(([channelName, channel]) => ({ _id: newId(), channelName, ...channel }));
}
