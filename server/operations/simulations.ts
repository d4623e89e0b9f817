import { createHash } from 'node:crypto';
import type { ComputedFields, Context, Operations } from '../context.ts';
import { flatten } from '../paths.ts';
import { isOwn } from '../rights.ts';
import { boundsOf } from '../room.ts';
import type { Change, Fields, Stored } from '../store.ts';
import { create, find, remove, removeMany, update } from '../write.ts';
import { allParts } from './assemblies.ts';
import { carOf, lapChannels, lapTimeOf, lateral, MILD_DAY, straightLine } from './simulated-car.ts';
import { isForSpecification, storeModel } from './specification-models.ts';

const CONFIGS = [
  { canopyID: 'baseline-car', name: 'Baseline car', simVersion: '1.0', updatedAt: '2026-02-11T09:20:00.000Z' },
  { canopyID: 'low-drag', name: 'Low drag', simVersion: '1.1', updatedAt: '2026-04-28T14:05:00.000Z' },
];

export const operations: Operations = {
  addSimResult({ record }, context) {
    const given = Object.fromEntries(Object.entries(record).filter(([, value]) => value != null));
    const requesterID = context.claims?.sub;
    const car = simulatedCar(context, record.carSetupID);
    const result = create(context, 'SimResult', { requesterID, ...car, ...given, ...airOf(context, record, record) });
    if (result.simulationService === 'CUSTOM') {
      log(context, result, { serviceSource: 'CUSTOM_SIMULATION', message: `${result.name ?? result.simType} stored` });
    }
    return { recordId: result._id };
  },

  updateSimResult({ _id, record }, context) {
    const before = find(context, 'SimResult', _id);
    const air = record.status === 'QUEUED' && airOf(context, { ...before, ...record }, record);
    return { recordId: update(context, 'SimResult', _id, { ...record, ...air })._id };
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

/** As it was entered; else that of the run, which a copied setup has from the run that it was copied from. */
function airOf({ store }: Context, { carSetupID, runSheetID }: Fields, entered: Fields): Fields {
  const setup = store.get('CarSetup', carSetupID);
  const run = store.get('RunSheet', runSheetID ?? setup?.runSheetID ?? setup?.copiedFromRunID);
  const { TAir, pAmbient, rHumidity } = run?.weather ?? {};
  return {
    TAmbient: entered.TAmbient ?? TAir ?? null,
    pAmbient: entered.pAmbient ?? pAmbient ?? null,
    rHumidity: entered.rHumidity ?? rHumidity ?? null,
  };
}

/** Whose a setup is, what is written about it and whether it is locked changes nothing on the car. */
const NOT_SIMULATED =
  /^(copiedFromRunID|createdAt|flattened|info.NIssue|isLocked|manual\w+|setupInfo|setupSheetStyle|time|title|updatedAt|(chassis|chassisAssembly|contestant|driver|engineer|lastModifiedBy|runSheet|team)ID)\b|(^_id|\._id|Comments?)$/;

/** By setup, as long as neither it nor its assembly is written again: many results ask for the same car. */
const read = new WeakMap<Stored, { assembly: Stored | undefined; simulated: string }>();

/** A text that is the same only for an equal car. */
function fingerprint(context: Context, setup: Stored): string {
  const assembly = context.store.get('AnyAssembly', setup.chassisAssemblyID);
  const last = read.get(setup);
  if (last && last.assembly === assembly) return last.simulated;
  const values = Object.entries(flatten(setup)).filter(([path, value]) => value != null && !NOT_SIMULATED.test(path));
  const adjusted = (assembly ? allParts(context, assembly._id) : []).flatMap((part) =>
    (part.measurements ?? []).map(({ _id, ...set }: Fields) => [part.specificationID, part.readingLocation, set]),
  );
  const car = [...values, ...adjusted].map((one) => JSON.stringify(one)).sort();
  const simulated = createHash('sha1').update(car.join()).digest('base64');
  read.set(setup, { assembly, simulated });
  return simulated;
}

/** What a result remembers of the car as it is now. */
export function simulatedCar(context: Context, carSetupID: string): Fields {
  const setup = context.store.get('CarSetup', carSetupID);
  return setup ? { carSetupModifiedAt: setup.updatedAt, simulated: fingerprint(context, setup) } : {};
}

export const fields: ComputedFields = {
  'SimResult.isCarSetupChanged'({ carSetupID, createdAt, carSetupModifiedAt, simulated }, _, context) {
    const now = simulatedCar(context, carSetupID);
    // Older results know only when it was.
    if (!simulated) return (now.carSetupModifiedAt ?? '') > (carSetupModifiedAt ?? createdAt);
    return !!now.simulated && now.simulated !== simulated;
  },
};

/** Gives the one after it. */
type Step = (result: Stored) => Step | undefined;

/**
 * Stands in for the simulation service: what is queued runs for a moment and gets a result. It also takes up what a
 * stopped server left behind. Gives the function that ends it.
 */
export function runSimulations(context: Context, delay = 700): () => void {
  const { store } = context;
  const timers = new Set<NodeJS.Timeout>();
  const later = (id: string, step: Step) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      const result = store.get('SimResult', id);
      try {
        if (result) take(result, step);
      } catch (error) {
        // Nobody waits for an answer here, and an error would end the server.
        console.error(error);
      }
    }, delay);
    timers.add(timer);
  };
  const take = (result: Stored, step: Step) => {
    const { _id, requesterID } = result;
    const claims = { sub: requesterID, role: store.get('Person', requesterID)?.role };
    try {
      // The result is what this person adds.
      const next = store.transaction(() => step(result), boundsOf({ ...context, claims }));
      if (next) later(_id, next);
    } catch (error) {
      const { message } = error as Error;
      store.transaction(() => update(context, 'SimResult', _id, { status: 'FAILED', statusMessage: message }));
      throw error;
    }
  };
  const start = (result: Stored): Step => {
    const message = `Simulation ${result.simType}`;
    update(context, 'SimResult', result._id, { status: 'RUNNING' });
    log(context, result, { message: `${message} started` });
    // Whatever is changed on the setup from here on is not what was simulated.
    const simulated = outcomeOf(context, result);
    return () => {
      const outcome = isForSpecification(result) ? delivered(context, result) : simulated;
      update(context, 'SimResult', result._id, outcome);
      const hasFailed = outcome.status === 'FAILED';
      if (hasFailed) log(context, result, { message: `${message}: ${outcome.statusMessage}`, logLevel: 'ERROR' });
      else log(context, result, { message: `${message} finished` });
    };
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
export function outcomeOf(context: Context, result: Fields): Fields {
  const { store } = context;
  const { simType, carSetupID, specificationID } = result;
  const setup = store.get('CarSetup', carSetupID);
  const specOf = (id = '') => store.get('AnySpecification', id);
  const chassis = specOf(setup?.chassisSpecID);
  const version = result.version ?? chassis?.canopyVersion;
  const done = { status: 'COMPLETE', statusMessage: null, version, ...simulatedCar(context, carSetupID) };
  // A specification asks for the very model that it lacks.
  if (carSetupID && !chassis?.simulationModels?.canopy) {
    return {
      ...done,
      status: 'FAILED',
      statusMessage: 'The chassis specification of the setup has no simulation model',
    };
  }
  if (simType === 'MODEL_REQUEST') {
    const model = setup ?? specOf(specificationID) ?? {};
    // Hundreds may wait to be stored, so each is written out only then.
    return {
      ...done,
      get statusMessage() {
        return JSON.stringify(model);
      },
    };
  }
  if (simType === 'CAR_MODEL_POST') return done;
  const car = carOf(setup, specOf);
  const air = { TAmbient: result.TAmbient ?? MILD_DAY.TAmbient, pAmbient: result.pAmbient ?? MILD_DAY.pAmbient };
  if (simType === 'STEADY_STATE_LATERAL') return { ...done, ...air, data: lateral(car, air) };
  if (!/LAP$/.test(simType)) return { ...done, ...air, data: straightLine(car, air) };
  const tLap = lapTimeOf(car);
  return { ...done, data: lapChannels({ length: 4_300, tLap }), refValues: { tLap } };
}
