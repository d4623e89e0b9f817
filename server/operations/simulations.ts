import type { ComputedFields, Context, Operations } from '../context.ts';
import { isOwn } from '../rights.ts';
import type { Change, Fields, Stored } from '../store.ts';
import { create, find, remove, removeMany, update } from '../write.ts';
import { carOf, lapChannels, lapTimeOf, lateral, straightLine } from './simulated-car.ts';
import { isForSpecification, storeModel } from './specification-models.ts';

const CONFIGS = [
  { canopyID: 'baseline-car', name: 'Baseline car', simVersion: '1.0', updatedAt: '2026-02-11T09:20:00.000Z' },
  { canopyID: 'low-drag', name: 'Low drag', simVersion: '1.1', updatedAt: '2026-04-28T14:05:00.000Z' },
];

export const operations: Operations = {
  addSimResult({ record }, context) {
    const weather = context.store.get('RunSheet', record.runSheetID)?.weather ?? {};
    const { TAir: TAmbient, pAmbient, rHumidity } = weather;
    const given = Object.fromEntries(Object.entries(record).filter(([, value]) => value != null));
    const requesterID = context.claims?.sub;
    const result = create(context, 'SimResult', { TAmbient, pAmbient, rHumidity, requesterID, ...given });
    if (result.simulationService === 'CUSTOM') {
      log(context, result, { serviceSource: 'CUSTOM_SIMULATION', message: `${result.name ?? result.simType} stored` });
    }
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
  const start = (result: Stored) => {
    const message = `Simulation ${result.simType}`;
    update(context, 'SimResult', result._id, { status: 'RUNNING' });
    log(context, result, { message: `${message} started` });
    // Whatever is changed on the setup from here on is not what was simulated.
    const simulated = outcomeOf(context, result);
    later(result._id, () => {
      const outcome = isForSpecification(result) ? delivered(context, result) : simulated;
      update(context, 'SimResult', result._id, outcome);
      const hasFailed = outcome.status === 'FAILED';
      if (hasFailed) log(context, result, { message: `${message}: ${outcome.statusMessage}`, logLevel: 'ERROR' });
      else log(context, result, { message: `${message} finished` });
    });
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

const log = (context: Context, { requesterID }: Stored, line: Fields) =>
  create(context, 'Log', { serviceSource: 'CANOPY', logLevel: 'INFO', userID: requesterID, ...line });

/** The model goes into the specification that has asked for it. */
function delivered(context: Context, request: Stored): Fields {
  try {
    storeModel(context, request, CONFIGS.find(({ canopyID }) => canopyID === request.sourceReferenceID) ?? {});
    return { status: 'COMPLETE' };
  } catch (error) {
    return { status: 'FAILED', statusMessage: (error as Error).message };
  }
}

/** What a simulation brings: for each type its own curves, or the reason why there are none */
export function outcomeOf({ store }: Context, result: Fields): Fields {
  const { simType, carSetupID, specificationID } = result;
  const setup = store.get('CarSetup', carSetupID);
  const specOf = (id = '') => store.get('AnySpecification', id);
  const chassis = specOf(setup?.chassisSpecID);
  const version = result.version ?? chassis?.canopyVersion;
  const done = { status: 'COMPLETE', statusMessage: null, carSetupModifiedAt: setup?.updatedAt, version };
  // A specification asks for the very model that it lacks.
  if (carSetupID && !chassis?.simulationModels?.canopy) {
    return {
      ...done,
      status: 'FAILED',
      statusMessage: 'The chassis specification of the setup has no simulation model',
    };
  }
  if (simType === 'MODEL_REQUEST') {
    return { ...done, statusMessage: JSON.stringify(setup ?? specOf(specificationID) ?? {}) };
  }
  if (simType === 'CAR_MODEL_POST') return done;
  const car = carOf(setup, specOf);
  if (simType === 'STEADY_STATE_LATERAL') return { ...done, data: lateral(car, result) };
  if (!/LAP$/.test(simType)) return { ...done, data: straightLine(car, result) };
  const tLap = lapTimeOf(car);
  return { ...done, data: lapChannels({ length: 4_300, tLap }), refValues: { tLap } };
}
