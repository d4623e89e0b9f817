/*
 * Owns the data of the simulation page outside React: a store, a local cache that fills it first,
 * server reads that replace what is stale, and live messages in between. Changes go through
 * update, which settles dependent fields; restoring from the cache is the exception. While the
 * page is open, a store subscription drives the rest: it follows what is loaded, saves, loads
 * channels and asks for another read when a slot holds something unread. Opening waits for the
 * cache, so that the first read knows which slots to ask for.
 */
import { debounce } from 'es-toolkit';
import { createStore } from 'zustand';
import { initialOverview } from '../../analysis/data/overview-data.ts';
import { repeatedCheck } from '../../analysis/data/repeatedCheck.ts';
import { cacheOwner, whenPersonChanges } from '../../api/cacheOwner.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { notNullish } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { channelLoader } from './channel-loader.ts';
import { followSimulation } from './followSimulation.ts';
import { createLocalCache } from './local-cache.ts';
import { readSlots, readTree, readUserSetupIDs } from './reads.ts';
import { settled, tickedIn } from './settled.ts';
import { noAmbientConditions, type SimulationData, type SimulationStore } from './simulation-data.ts';
import { slotOperations } from './slot-operations.ts';
import { emptyRunSlots, emptySetupSlots, withUserSetups } from './slots.ts';
import { takeInSlots } from './takeInSlots.ts';
import { treeOperations } from './tree-operations.ts';

/** Milliseconds in which several reasons to read again become one */
const SOON = 200;

/**
 * The slot operations get update wrapped in a function because that constant is assigned only
 * after the store exists.
 */
function createPage(): SimulationStore {
  const store = createStore<SimulationData>(() => ({
    ...initialOverview,
    ...({ runSlots: emptyRunSlots, setupSlots: emptySetupSlots } as const),
    ambientConditions: noAmbientConditions,
    selectedAmbientConditions: 'RUNSHEET',
    runsOfEvents: [],
    runs: {},
    setups: {},
    results: {},
    heldChannels: {},
    isOutOfReach: false,
    ...slotOperations((change) => update(change)),
    dataInitializing: true,
  }));
  const update: SimulationStore['update'] = (change) =>
    store.setState((before) => {
      const fields = typeof change === 'function' ? change(before) : change;
      // Compared by identity, field by field: a change that returns {} or the same references
      // gives back the old state, and zustand then tells no subscriber.
      const isNew = Object.entries(fields).some(([name, value]) => value !== before[name as keyof SimulationData]);
      return isNew ? settled({ ...before, ...fields }, before) : before;
    }, true);
  return { store, update };
}

/**
 * Empty slots drop out, and a setup that stands in several slots is asked for once.
 */
const idsOf = ({ runSlots, setupSlots }: SimulationData) => ({
  runSheetIDs: runSlots.flatMap((slot) => slot?.runSheetID ?? []),
  setupIDs: [...new Set([...runSlots, ...setupSlots].map((slot) => slot?.setupID).filter(notNullish))],
});

function createEngine() {
  const page = createPage();
  const { store, update } = page;
  update(treeOperations(page));
  const cache = createLocalCache();
  const loadChannels = channelLoader(page, cache);
  const gone = new Set<string>();
  let isOpen = false;
  /** Once a visit: whoever clears a slot wants it empty. */
  let areUserSetupsDue = false;

  // After reporting a failure it throws again, so that open can tell a failed restore from an
  // empty cache.
  const restored = cache.read().then(
    (kept) => {
      logger.log('Simulation: Loading simulation data from indexDB');
      // As it was, without another look at what follows from what.
      store.setState({ ...kept, selectedRuns: tickedIn(kept.runSlots ?? []) });
    },
    (error) => {
      showFailure('The simulation slots that this machine keeps could not be read', reasonOf(error));
      throw error;
    },
  );

  async function takeUserSetups() {
    try {
      const ids = await readUserSetupIDs();
      // Cleared after the read has succeeded, so a failed one is tried again at the next readAll.
      areUserSetupsDue = false;
      update(({ setupSlots }) => ({ setupSlots: withUserSetups(setupSlots, ids) }));
    } catch (error) {
      logger.error('Simulation: the setups of the person could not be read', error);
    }
  }

  async function readAll() {
    // Emptied before reading, so it gathers the deletions that arrive while the answers are on
    // their way; those must not come back with a late answer.
    gone.clear();
    if (areUserSetupsDue) await takeUserSetups();
    // Taken after the user's setups were put in, so that their ids are part of this same read. It
    // also shows later what has changed in the meantime.
    const before = store.getState();
    const [tree, answer] = await Promise.all([
      readTree(before.selectedEvents.map(({ value }) => value)),
      readSlots(idsOf(before)),
    ]);
    update((now) => ({
      ...takeInSlots(now, answer, { before, gone }),
      // Until the first answer nobody knows which runs there are.
      dataInitializing: false,
      // An event that was chosen or left since reads its runs by itself.
      ...(now.selectedEvents === before.selectedEvents && {
        selectedEvents: now.selectedEvents.filter(({ value }) => tree.eventIDs.has(value)),
        runsOfEvents: tree.runs.filter(({ _id }) => !gone.has(_id)),
      }),
    }));
  }

  const { check, checkAll } = repeatedCheck({
    isOpen: () => isOpen,
    run: readAll,
    onFailure(error) {
      logger.error('Simulation: reading the slots has failed', error);
      update({ isOutOfReach: true });
    },
  });
  // Each further call restarts the 200 ms: messages at 0, 50 and 100 lead to one check at about
  // 300.
  const checkSoon = debounce(() => void check(), SOON);
  const live = followSimulation(page, { gone, checkSoon });

  return {
    owner: `${cacheOwner()}`,
    store,
    checkAll,
    /** Follows the server until the function that it gives back is called. */
    open() {
      isOpen = true;
      areUserSetupsDue = true;
      let unsubscribe = () => {};
      const begin = (isKept: boolean) => {
        // The page may have been left while the cache was still being read.
        if (!isOpen) return;
        unsubscribe = store.subscribe((state, before) => {
          live.followLoaded(state, before);
          if (isKept) cache.keep(state, before);
          // Results that have left the store lose their stored channels too.
          const left = Object.keys(before.results).filter((id) => !(id in state.results));
          if (left.length > 0) void cache.forgetChannels(left);
          loadChannels();
          const { runSheetIDs, setupIDs } = idsOf(state);
          const isUnread = runSheetIDs.some((id) => !state.runs[id]) || setupIDs.some((id) => !state.setups[id]);
          // The slots must have changed as well. Otherwise an id that the server does not know
          // would cause another read at each update.
          if (isUnread && (state.runSlots !== before.runSlots || state.setupSlots !== before.setupSlots)) {
            checkAll();
          }
        });
        live.start();
        loadChannels();
        checkAll();
      };
      restored.then(
        () => begin(true),
        // What couldn't be read must not be written over.
        () => begin(false),
      );
      return () => {
        isOpen = false;
        unsubscribe();
        live.stop();
      };
    },
  };
}

let engine: ReturnType<typeof createEngine> | undefined;

/** The page keeps its data from visit to visit, but never for somebody else or another server. */
export function getSimulationEngine() {
  // The owner was noted when the engine was made; if it differs now, or there is no engine, a new
  // one starts with its own store.
  if (engine?.owner !== `${cacheOwner()}`) engine = createEngine();
  return engine as ReturnType<typeof createEngine>;
}
whenPersonChanges(() => {
  engine = undefined;
});
