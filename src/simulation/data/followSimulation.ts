/*
 * Carries server messages into the simulation store while the page is open. Some subscriptions are
 * tied to ids and move along with the slots, results and runs that are loaded; the others, set up
 * by start, report additions and removals and are filtered here. A message that holds the whole
 * record is written directly, while one whose consequences only the server knows asks for a new
 * read through checkSoon. Removed results and run sheets are noted in the shared gone set, which
 * the reading side consults as well.
 */
import { followEach, groupSessionsByContestant, subscriptionLog } from '../../analysis/data/followEach.ts';
import { CarSetupRemovedDocument } from '../../api/generated/operations/CarSetupRemoved.ts';
import { CarSetupUpdatedForSimulationDocument } from '../../api/generated/operations/CarSetupUpdatedForSimulation.ts';
import { Overview_SimResultUpdatedDocument } from '../../api/generated/operations/Overview_SimResultUpdated.ts';
import { RunSheetAddedForSimulationDocument } from '../../api/generated/operations/RunSheetAddedForSimulation.ts';
import { RunSheetRemovedForSimulationDocument } from '../../api/generated/operations/RunSheetRemovedForSimulation.ts';
import { RunSheetUpdatedForSimulationDocument } from '../../api/generated/operations/RunSheetUpdatedForSimulation.ts';
import { SetupChangedInSessionsForDashboardDocument } from '../../api/generated/operations/SetupChangedInSessionsForDashboard.ts';
import { SimResultAddedForSimulationDocument } from '../../api/generated/operations/SimResultAddedForSimulation.ts';
import { SimResultRemovedForSimulationDocument } from '../../api/generated/operations/SimResultRemovedForSimulation.ts';
import type { SimResultInfosForStagingAreaVars } from '../../api/generated/types.ts';
import { subscriptionClient } from '../../api/subscriptions.ts';
import { notNullish } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';
import { channelsOf } from './reads.ts';
import type { SimulationData, SimulationStore } from './simulation-data.ts';
import type { SlotResult } from './slots.ts';

const withID = (id: string) => ({ id });

/** What the slots show of a result, without its channels */
const slotResult = (result: SimResultInfosForStagingAreaVars): SlotResult => {
  // Picked by name, so that the bulky data of a message does not end up among the results.
  const { _id, carSetupID, createdAt, isCarSetupChanged, name, requesterID, simType, status, updatedAt } = result;
  const { pAmbient, rHumidity, simulationDriveFile, TAmbient } = result;
  return {
    _id,
    carSetupID,
    createdAt,
    isCarSetupChanged,
    name,
    requesterID,
    simType,
    status,
    updatedAt,
    pAmbient,
    rHumidity,
    simulationDriveFile,
    TAmbient,
  };
};

type Reactions = {
  /** Ids that the server has said to be deleted. A late answer may still hold one. */
  gone: Set<string>;
  /** Reads everything again, for changes that a message only hints at. */
  checkSoon: () => void;
};

/** Keeps what stands in the slots, and the runs of the tree, as they are on the server. */
export function followSimulation({ store, update }: SimulationStore, { gone, checkSoon }: Reactions) {
  // Serves both added and updated results. One that was deleted, has no setup, or belongs to a
  // setup in no slot is dropped.
  function take(result: SimResultInfosForStagingAreaVars | null) {
    if (!result || gone.has(result._id)) return;
    const { _id, carSetupID, data } = result;
    // The slots are checked inside the update, against the state being changed; returning {}
    // leaves the store untouched.
    update(({ heldChannels, results, runSlots, setupSlots }) => {
      if (!carSetupID || ![...runSlots, ...setupSlots].some((slot) => slot?.setupID === carSetupID)) return {};
      // Channels are written in the same step as the status, so a finished result and its values
      // appear together. Without them the results entry alone changes.
      const hasValues = result.status === 'COMPLETE' && !!data;
      return {
        results: { ...results, [_id]: slotResult(result) },
        ...(hasValues && { heldChannels: { ...heldChannels, [_id]: channelsOf(result) } }),
      };
    });
  }
  // An unknown id gives back the same object, which update recognises as no change.
  const without = <One>(records: Readonly<Record<string, One>>, id: string) => {
    const { [id]: _, ...others } = records;
    return id in records ? others : records;
  };

  const followRuns = followEach('runSheet', RunSheetUpdatedForSimulationDocument, ({ runSheetUpdated: run }) => {
    // The message replaces the whole run under its id; the other runs keep their references.
    if (run) update(({ runs }) => ({ runs: { ...runs, [run._id]: run } }));
  });
  const setupLog = subscriptionLog('Simulation', 'CarSetupUpdated', 'updateCarSetups');
  const followSetups = followEach(setupLog, CarSetupUpdatedForSimulationDocument, ({ carSetupUpdated: setup }) => {
    // Until it was read with its results, nobody knows those.
    if (setup) update(({ setups }) => (setups[setup._id] ? { setups: { ...setups, [setup._id]: setup } } : {}));
    // Whether its curves are still those of the car, the server knows.
    checkSoon();
  });
  const resultLog = subscriptionLog('Overview', 'SimResultUpdated', 'updateSimResult');
  const followResults = followEach(resultLog, Overview_SimResultUpdatedDocument, (data) => take(data.simResultUpdated));
  const followTreeSetups = followEach('setupChangedScope', SetupChangedInSessionsForDashboardDocument, (data) => {
    // A setup that already belongs to a run of the tree is passed over here.
    const id = data.carSetupChangedInSessions?._id;
    // A run that gets its setup later can be simulated from then on.
    if (id && !store.getState().runsOfEvents.some(({ setupID }) => setupID === id)) checkSoon();
  });

  let ends: { unsubscribe: () => void }[] = [];

  // Called at each store change with the state before it, and by start without one. Then the
  // comparison is with undefined, so all lists count as changed and are followed from scratch.
  function followLoaded(state: SimulationData, before?: SimulationData) {
    const isSame = (...names: (keyof SimulationData)[]) => names.every((name) => state[name] === before?.[name]);
    if (!isSame('runSlots')) followRuns(state.runSlots.filter(notNullish).map((slot) => withID(slot.runSheetID)));
    if (!isSame('runSlots', 'setupSlots')) {
      // Made unique while they are still strings: a Set would keep two {id} objects with equal ids
      // apart.
      const ids = [...state.runSlots, ...state.setupSlots].map((slot) => slot?.setupID).filter(notNullish);
      followSetups([...new Set(ids)].map(withID));
    }
    if (!isSame('results')) followResults(Object.keys(state.results).map(withID));
    if (!isSame('runsOfEvents')) followTreeSetups(groupSessionsByContestant(state.runsOfEvents));
  }

  return {
    followLoaded,
    start() {
      ends = [
        subscriptionClient.subscription(SimResultAddedForSimulationDocument).subscribe(({ data }) => {
          logger.log('Simulation: A new simResult was found on the server', data?.simResultAdded?._id);
          take(data?.simResultAdded ?? null);
        }),
        subscriptionClient.subscription(SimResultRemovedForSimulationDocument).subscribe(({ data }) => {
          const id = data?.simResultRemoved?._id;
          logger.log('Simulation: A sim result was removed from the server', id);
          if (!id) return;
          // Noted before the store changes, so that neither a late update message nor a read under
          // way can bring the result back.
          gone.add(id);
          // The engine sees the id missing from the results and then forgets its cached channels.
          update(({ results }) => ({ results: without(results, id) }));
        }),
        subscriptionClient.subscription(CarSetupRemovedDocument, {}).subscribe(({ data }) => {
          const id = data?.carSetupRemoved?._id;
          // A copy that the person has cleared away in another window
          if (store.getState().setupSlots.some((slot) => slot && slot.setupID === id)) checkSoon();
        }),
        subscriptionClient.subscription(RunSheetAddedForSimulationDocument).subscribe(({ data }) => {
          const run = data?.runSheetAdded;
          // Runs of events that are not selected are logged but lead to no read.
          logger.log('Simulation: A runSheet was added to the server', run?._id);
          // One that was put in between has given others new numbers.
          if (store.getState().selectedEvents.some(({ value }) => value === run?.session?.event?._id)) checkSoon();
        }),
        subscriptionClient.subscription(RunSheetRemovedForSimulationDocument).subscribe(({ data }) => {
          const id = data?.runSheetRemoved?._id;
          logger.log('Simulation: A runSheet was removed from the server', id);
          if (!id) return;
          // Also tells a read under way to leave this run out of the tree.
          gone.add(id);
          // The slot becomes null instead of being cut out, so the others keep their index:
          // removing the run of the second slot leaves the third where it is.
          update(({ runSlots, runsOfEvents }) => ({
            runsOfEvents: runsOfEvents.filter(({ _id }) => _id !== id),
            runSlots: runSlots.map((slot) => (slot?.runSheetID === id ? null : slot)),
          }));
        }),
      ];
      // The subscriber sees changes only, so what is loaded already has to be followed here once.
      followLoaded(store.getState());
    },
    // An empty list leaves the followers nothing to follow. The store keeps its data, and a later
    // start picks up from there.
    stop() {
      for (const { unsubscribe } of ends) unsubscribe();
      for (const follow of [followRuns, followSetups, followResults]) follow([]);
      followTreeSetups([]);
    },
  };
}
