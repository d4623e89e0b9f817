import { isDeepStrictEqual } from 'node:util';
import { partition, sortBy } from 'es-toolkit';
import { clicksAfter } from '../../src/domain/adjusters.ts';
import type { ComputedFields, Context, Operations, Subscriptions } from '../context.ts';
import { inOrder } from '../list.ts';
import { flatten, updateAt, valueAt } from '../paths.ts';
import { isUsed } from '../removal.ts';
import { mayEditSetup } from '../rights.ts';
import type { Change, Fields, Store, Stored } from '../store.ts';
import { create, find, remove, removeMany, update } from '../write.ts';
import { allParts, copyAssembly, rootOf } from './assemblies.ts';
import { copyOf } from './copies.ts';
import { countsAt, hasDriven, linked } from './driven-runs.ts';
import { exchangePart } from './element-parts.ts';
import { forwardedPath } from './forwarded-path.ts';
import { place } from './part-places.ts';
import { assemblyOfRun, runsOf } from './runs-of-assembly.ts';
import { runsBeside } from './runs-of-car.ts';
import { rootIDOf } from './specification-versions.ts';

const MASSES = ['massOutOfGarage', 'massRegulation', 'massSetup', 'massTeam'];
const CORNERS = ['mCarFL', 'mCarFR', 'mCarRL', 'mCarRR'];

export const operations: Operations = {
  addCarSetup({ record }, context) {
    const runSheet = record.runSheetID && find(context, 'RunSheet', record.runSheetID);
    const { teamID, contestantID, driverID } = runSheet ?? {};
    const { chassisAssemblyID, ...own } = weighed({}, record);
    const setup = create(context, 'CarSetup', { teamID, contestantID, driverID, ...own });
    assign(context, setup, chassisAssemblyID);
    attach(context, setup);
    return { recordId: setup._id, record: find(context, 'CarSetup', setup._id) };
  },

  updateCarSetup({ _id, record }, context) {
    const before = find(context, 'CarSetup', _id);
    const { chassisAssemblyID = before.chassisAssemblyID, ...own } = record;
    const setup = update(context, 'CarSetup', _id, weighed(before, own));
    if (chassisAssemblyID !== before.chassisAssemblyID) assign(context, setup, chassisAssemblyID);
    if ('runSheetID' in record) {
      const former = context.store.where('RunSheet', 'setupID', _id).filter((run) => run._id !== record.runSheetID);
      for (const run of former) update(context, 'RunSheet', run._id, { setupID: null });
      attach(context, setup);
    }
    return { recordId: _id };
  },

  copyCarSetup({ sourceSetupID, newAuthorID, newTitle, targetRunSheetID }, context) {
    const changes = { title: newTitle, engineerID: newAuthorID, runSheetID: targetRunSheetID };
    return { newSetupID: copySetup(context, sourceSetupID, changes)._id };
  },

  copyChassisAssembly({ chassisAssemblyID, newCarSetupID }, context) {
    const setup = find(context, 'CarSetup', newCarSetupID);
    checkBuild(context, setup, find(context, 'AnyAssembly', chassisAssemblyID));
    const { _id, name, reference } = give(context, setup, chassisAssemblyID);
    return { newChassisAssemblyID: _id, newChassisAssemblyName: name, newChassisAssemblyReference: reference };
  },

  removeCarSetup({ _id }, context) {
    const { store } = context;
    const { chassisAssemblyID } = find(context, 'CarSetup', _id);
    const driven = store.where('RunSheet', 'setupID', _id).filter((run) => hasDriven(store, run));
    const copies = store.where('AnyAssembly', 'carSetupID', _id).map((assembly) => assembly._id);
    remove(context, 'CarSetup', _id);
    const assembly = store.get('AnyAssembly', chassisAssemblyID);
    // Its parts have run all the same. It still names the setup, by which one sees that this is gone.
    if (driven.length && assembly) {
      for (const run of driven) leaveTo(context, run, assembly._id);
      store.put('AnyAssembly', { ...find(context, 'AnyAssembly', assembly._id), carSetupID: _id });
      return { recordId: _id };
    }
    // The assembly was copied for this setup. Another one may have been built on it since.
    if (!isUsed(store, 'AnyAssembly', copies)) removeMany(context, 'AnyAssembly', copies);
    return { recordId: _id };
  },

  forwardUpdateCarSetup({ carSetupID, field, value, stringValue, booleanValue }, context) {
    const setup = find(context, 'CarSetup', carSetupID);
    const sent = value ?? stringValue ?? booleanValue ?? null;
    const type = context.schema.getType('CarSetup');
    const pathIn = (one: Stored) => forwardedPath(context.store, setup, one, field);
    const setups = holdingTheSame([setup, ...laterSetups(context, setup)], (one) => {
      const path = pathIn(one);
      return path ? { value: valueAt(context.schema, type, one, path) } : undefined;
    });
    for (const one of setups) {
      // The page itself takes the part out of the first car, since it has to ask when that has driven.
      if (one !== setup) exchangePart(context, one, field, sent);
      setValue(context, one, pathIn(one) ?? field, sent);
    }
    return { updatedCarSetupIDs: setups.map(({ _id }) => _id) };
  },

  addFlattenedSimulationPayload({ carSetupID, record }, context) {
    // The car stays as it was simulated, and so does the time of its last change.
    context.store.put('CarSetup', { ...find(context, 'CarSetup', carSetupID), flattened: record });
    return { success: true };
  },

  flattenedSetupForSimulation({ carSetupID, date, outputFolder }, context) {
    const { copiedFromRunID, flattened, ...setup } = find(context, 'CarSetup', carSetupID);
    return { ...flatten(setup), date, outputFolder };
  },

  assignTeam({ type, objectID, teamID }, context) {
    find(context, 'Team', teamID);
    const typeName = { CARSETUP: 'CarSetup', CONTESTANT: 'Contestant', PERSON: 'Person', RUNSHEET: 'RunSheet' }[
      type as string
    ] as string;
    update(context, typeName, objectID, { teamID });
    return { success: true };
  },
};

/** The run has no setup any more, and was driven with this assembly alone. */
export function leaveTo({ store }: Context, { _id }: Stored, assemblyID: string) {
  for (const assembly of store.all('AnyAssembly')) {
    const isIt = assembly._id === assemblyID;
    const drivenRunIDs: string[] = assembly.drivenRunIDs ?? [];
    if (drivenRunIDs.includes(_id) === isIt) continue;
    const others = drivenRunIDs.filter((id) => id !== _id);
    store.put('AnyAssembly', { ...assembly, drivenRunIDs: isIt ? [...others, _id] : others });
  }
}

/** Total, cross weight and front share follow from the weights on the four wheels. */
function weighed(before: Fields, record: Fields): Fields {
  const derived = MASSES.filter((name) => CORNERS.some((corner) => record[name]?.[corner] !== undefined)).map(
    (name) => {
      const [fl, fr, rl, rr] = CORNERS.map((corner) => ({ ...before[name], ...record[name] })[corner]);
      const mCarTotal = fl + fr + rl + rr;
      // A wheel may hang in the air: 0 kg.
      if (![fl, fr, rl, rr].every((mass) => typeof mass === 'number')) {
        const isEmptied = CORNERS.some((corner) => record[name][corner] === null);
        return [name, { ...(isEmptied && { mCarTotal: null, rCarCross: null, rWeightF: null }), ...record[name] }];
      }
      const share = (mass: number) => (mCarTotal ? mass / mCarTotal : null);
      const shares = { rCarCross: share(fr + rl), rWeightF: share(fl + fr) };
      return [name, { ...record[name], mCarTotal, ...shares }];
    },
  );
  return { ...record, ...Object.fromEntries(derived) };
}

/** Makes a setup its run's own. The one that the run had before stays, but no run uses it any more. */
function attach(context: Context, { _id, runSheetID }: Stored) {
  if (runSheetID) updateRun(context, runSheetID, { setupID: _id });
}

/** What was typed of its car, such as a distance, stays with a run that gets another setup. */
export function updateRun(context: Context, id: string, record: Fields): Stored {
  const before = find(context, 'RunSheet', id);
  // A new run has had no car yet.
  const hasCar = record.setupID && (before.setupID || before.mileage);
  const former = hasCar ? assemblyOfRun(context.store, before) : undefined;
  const run = update(context, 'RunSheet', id, record);
  if (former) keepTyped(context, former._id, assemblyOfRun(context.store, run)?._id);
  return run;
}

function keepTyped(context: Context, formerID: string | undefined, assemblyID: string | undefined) {
  const { store } = context;
  const [former, assembly] = [formerID, assemblyID].map((id) => store.get('AnyAssembly', id ?? ''));
  if (!former?.manualTracking || !assembly || former._id === assembly._id || runsOf(store, former).length) return;
  update(context, 'AnyAssembly', assembly._id, { manualTracking: former.manualTracking });
  update(context, 'AnyAssembly', former._id, { manualTracking: null });
}

export function copySetup(context: Context, sourceID: string, changes: Fields): Stored {
  const { store } = context;
  const source = find(context, 'CarSetup', sourceID);
  const given = Object.fromEntries(Object.entries(changes).filter(([, value]) => value != null));
  const runSheet = given.runSheetID && find(context, 'RunSheet', given.runSheetID);
  const { teamID, contestantID, driverID } = runSheet ?? source;
  const ofSource = source.contestantID ?? store.get('RunSheet', source.runSheetID)?.contestantID;
  const chassisIDs: string[] = store.get('Contestant', contestantID)?.chassisIDs ?? [];
  // One that was made for no contestant may still be made for a chassis.
  const isOwnChassis = !source.chassisID || !chassisIDs.length || chassisIDs.includes(source.chassisID);
  const isSameCar = !contestantID || (ofSource ? contestantID === ofSource : isOwnChassis);
  const copy = create(context, 'CarSetup', {
    ...copyOf('CarSetup', source, 'run', ...(isSameCar ? ['car' as const] : [])),
    ...(!isSameCar && { chassisID: chassisIDs[0] }),
    teamID,
    contestantID,
    driverID,
    engineerID: context.claims?.sub ?? source.engineerID,
    // In whose air it is simulated, as long as it has no run of its own.
    copiedFromRunID: source.runSheetID ?? source.copiedFromRunID,
    ...given,
  });
  if (store.get('AnyAssembly', source.chassisAssemblyID)) {
    if (isSameCar) give(context, copy, source.chassisAssemblyID);
    else giveOwnParts(context, copy, source.chassisAssemblyID);
  }
  attach(context, copy);
  return copy;
}

/** The parts of another kind of car would run with this one. */
function checkBuild({ store }: Context, { chassisSpecID, title }: Stored, assembly: Stored) {
  const [own, other] = [chassisSpecID, assembly.chassisSpecID].map((id) => store.get('AnySpecification', id));
  if (own && other && rootIDOf(own) !== rootIDOf(other))
    throw new Error(`"${assembly.name}" is for another chassis specification than the setup "${title}"`);
}

/** Builds the setup's car as this assembly, or like it: two runs that share one would change together. */
function assign(context: Context, setup: Stored, assemblyID: string | null | undefined) {
  const { store } = context;
  const assembly = store.get('AnyAssembly', assemblyID ?? '');
  if (assembly) checkBuild(context, setup, assembly);
  const others = store.where('CarSetup', 'chassisAssemblyID', assemblyID).filter(({ _id }) => _id !== setup._id);
  if (assembly && (others.length || runsOf(store, assembly).length)) return give(context, setup, assembly._id);
  update(context, 'CarSetup', setup._id, { chassisAssemblyID: assemblyID ?? null });
  if (!assembly) return;
  update(context, 'AnyAssembly', assembly._id, { carSetupID: setup._id });
  keepTyped(context, setup.chassisAssemblyID, assembly._id);
}

/** A copy of the assembly for this setup alone. */
function give(context: Context, setup: Stored, assemblyID: string, names: Fields = {}): Stored {
  const { _id, chassisAssemblyID: formerID, runSheetID } = setup;
  const run = context.store.get('RunSheet', runSheetID);
  const copy = copyAssembly(context, assemblyID, { carSetupID: _id, ...names }, !!run && hasDriven(context.store, run));
  update(context, 'CarSetup', _id, { chassisAssemblyID: copy._id });
  keepTyped(context, formerID, copy._id);
  return copy;
}

/**
 * What a setup's car has in its run: what it was built of there, else in the nearest run before. The first run of an event
 * follows none, so there the date tells. Only before its first run the car has no more than its other setups.
 */
function ownBuild({ store }: Context, { contestantID, runSheetID }: Stored): Stored | undefined {
  const run = store.get('RunSheet', runSheetID);
  // A run may have been given the setup of another car.
  const isOwn = ({ setupID }: Stored) =>
    (store.get('CarSetup', setupID)?.contestantID ?? contestantID) === contestantID;
  const buildOf = (one: Stored) => (isOwn(one) ? assemblyOfRun(store, one) : undefined);
  const before = run && [...linked(store, run, 'prevRunSheetID')].map(buildOf).find(Boolean);
  if (before) return before;
  const dateOf = (one: Stored) => countsAt(store, one);
  const built = store.where('RunSheet', 'contestantID', contestantID).filter(buildOf);
  const date = run ? dateOf(run) : new Date().toISOString();
  const [earlier, later] = partition(sortBy(built, [dateOf, 'NRunTiming']), (one) => dateOf(one) <= date);
  const nearest = earlier.at(-1) ?? later[0];
  if (nearest) return buildOf(nearest);
  const setups = inOrder(store.where('CarSetup', 'contestantID', contestantID), 'createdAt').reverse();
  return setups.map(({ chassisAssemblyID }) => store.get('AnyAssembly', chassisAssemblyID)).find(Boolean);
}

/** Parts stay on their car, and age with it. Another one has its own, adjusted like those of the source. */
function giveOwnParts(context: Context, copy: Stored, sourceID: string) {
  const own = ownBuild(context, copy);
  const { _id: assemblyID } = own
    ? give(context, copy, own._id)
    : give(context, copy, sourceID, namesAfterCar(context, copy));
  if (!own) for (const { _id } of allParts(context, assemblyID)) update(context, 'PartInstance', _id, { partID: null });
  for (const { measurements, readingLocation, specificationID } of own ? allParts(context, sourceID) : []) {
    if (!specificationID || !measurements?.length) continue;
    const { _id } = place(context, assemblyID, { readingLocation, specificationID });
    update(context, 'PartInstance', _id, { measurements });
  }
}

function namesAfterCar({ store }: Context, { chassisID, contestantID }: Stored): Fields {
  const startNumber = store.get('Contestant', contestantID)?.startNumber;
  const name = store.get('Chassis', chassisID)?.reference || (startNumber && `#${startNumber}`);
  return { name, reference: name };
}

/** The first and those after it that hold the same, up to one that differs: somebody has changed that on purpose. */
export function holdingTheSame<One>(all: readonly One[], held: (one: One) => unknown): readonly One[] {
  const end = all.findIndex((one) => !isDeepStrictEqual(held(one), held(all[0])));
  return end < 0 ? all : all.slice(0, end);
}

/** The setups of the runs after this one in the session, as far as the person may change them. */
export function laterSetups(context: Context, { runSheetID }: Stored): Stored[] {
  const { store } = context;
  const runSheet = store.get('RunSheet', runSheetID);
  const session = store.get('Session', runSheet?.sessionID);
  if (!runSheet || !session || session.disableForwardPropagation) return [];
  return inOrder(runsBeside(store, runSheet), 'NRunTiming')
    .filter((run) => run.NRunTiming > runSheet.NRunTiming)
    .flatMap(({ setupID }) => store.get('CarSetup', setupID) ?? [])
    .filter((setup) => mayEditSetup(context, setup));
}

/** Whose a setup is, and of which run, is no value of the car: other operations change it, with their own checks. */
const NO_VALUE = /^(_id|chassisAssembly|contestant|createdAt|isLocked|lastModifiedBy|runSheet|team|updatedAt)(ID)?\b/;

export function setValue(context: Context, setup: Stored, path: string, value: unknown) {
  if (NO_VALUE.test(path)) throw new Error(`"${path}" is no value of a setup`);
  const type = context.schema.getType('CarSetup');
  const record = updateAt(context.schema, type, setup, path, value);
  const [, end] = /^(\w+)\.damper\.specification(ID)?$/.exec(path) ?? [];
  if (end) Object.assign(record[end].damper, clicksWith(context.store, setup[end]?.damper, value));
  update(context, 'CarSetup', setup._id, weighed(setup, record));
}

/** The clicks stay where another damper has an adjuster of that name, as they do on the setup sheet. */
function clicksWith(store: Store, damper: Fields | undefined, specificationID: unknown): Fields {
  const former = store.get('AnySpecification', damper?.specificationID);
  if (!former || former._id === specificationID || !damper?.adjusters) return {};
  const next = store.get('AnySpecification', `${specificationID}`);
  const clicks = clicksAfter(damper.adjusters, former.damperAdjusters, next?.damperAdjusters);
  return { adjusters: clicks.map((value, at) => ({ ...damper.adjusters[at], value })) };
}

export const fields: ComputedFields = {
  'CarSetup.chassisSpecRootID': ({ chassisSpecID }, _, { store }) =>
    store.get('AnySpecification', chassisSpecID)?.rootSpecificationID ?? chassisSpecID,
};

/** The setups of which something changed: their own values, their assembly or a part in it. */
function changedSetup({ collection, before, after }: Change, context: Context): Stored | undefined {
  const { store } = context;
  if (collection === 'CarSetup') return before && after;
  const assemblyID = { AnyAssembly: after?._id, PartInstance: (after ?? before)?.parentID }[collection];
  const root = assemblyID && rootOf(context, assemblyID);
  return root && store.where('CarSetup', 'chassisAssemblyID', root._id)[0];
}

/** A draft's damper may get other adjusters in place, and the setups that have it show them. */
const showsCorrected = (setup: Stored | undefined, { collection, before, after }: Change): boolean =>
  collection === 'AnySpecification' && !!before && !!after && Object.values(flatten(setup ?? {})).includes(after._id);

const isOfRun = ({ runSheetID }: Stored, { sessionIDs, contestantID }: Fields, { store }: Context) => {
  const runSheet = store.get('RunSheet', runSheetID);
  return sessionIDs.includes(runSheet?.sessionID) && runSheet?.contestantID === contestantID;
};

export const subscriptions: Subscriptions = {
  carSetupUpdated(change, { carSetupID }, context) {
    const setup = context.store.get('CarSetup', carSetupID);
    return (changedSetup(change, context)?._id === carSetupID || showsCorrected(setup, change)) && setup;
  },
  carSetupChangedInSessions(change, args, context) {
    const setup = changedSetup(change, context);
    return setup && isOfRun(setup, args, context) && setup;
  },
  carSetupInfoInSessionsUpdated({ collection, before, after }, args, context) {
    const isInfo = collection === 'CarSetup' && before && after && before.setupInfo !== after.setupInfo;
    return isInfo && isOfRun(after, args, context) && after;
  },
  // A run got another setup or none, or there is none any more: whoever looks at the old one is told.
  carSetupRemoved({ collection, before, after }, { carSetupID }, { store }) {
    const isGivenUp = collection === 'RunSheet' && before?.setupID && before.setupID !== after?.setupID;
    const lost = isGivenUp
      ? (store.get('CarSetup', before.setupID) ?? { _id: before.setupID, runSheetID: before._id })
      : collection === 'CarSetup' && !after && before;
    return lost && (!carSetupID || lost._id === carSetupID) && lost;
  },
};
