/*
 * Turns pushed news of runs and setups into changes of the page's state. Updated runs gather in a
 * map and are taken in together through a throttle, while the other news is handled as it comes.
 * An added run makes its list stale in any case, yet reaches the tree only if its event is
 * selected. A run that has changed its car, session or timing number makes the lists be read
 * again.
 */
import { throttle } from 'es-toolkit';
import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import { logger } from '../../frame/base/log.ts';
import { putAvailableRuns, treeRun } from './available-runs.ts';
import type { AvailableRun, OverviewRunSheet } from './overview-data.ts';
import type { OverviewPage } from './page.ts';
import { noteRunChange, readAvailableRuns } from './reads.ts';
import { replaced } from './replaced.ts';
import { forgetRuns } from './runs.ts';
import { takeInRuns } from './takeInRuns.ts';

/** Milliseconds in which several pushed runs are taken together */
const ROUND = 100;

const log = (what: string, id: string | undefined) => logger.log(`RunSheetSubscriptionService: ${what}`, id);

/** Whether a run has another place among those of the cars. */
const isElsewhere = (run: AllKPIRunSheetData, held: OverviewRunSheet | undefined) =>
  !!held && (['sessionID', 'contestantID', 'NRunTiming'] as const).some((name) => run[name] !== held[name]);

export function runReactions(page: OverviewPage, readLists: () => void) {
  const { store, update } = page;

  /** The runs as the tree shows them that a new one brings with it. */
  async function treeRuns(run: AllKPIRunSheetData): Promise<AvailableRun[]> {
    const { availableRunsForTree } = store.getState();
    const ofSameCar = availableRunsForTree.filter(
      ({ contestant, session }) => contestant?._id === run.contestantID && session?._id === run.sessionID,
    );
    // Another run of the same car will do as a model for the new one, even from another session,
    // if this session has none yet.
    const known = ofSameCar[0] ?? availableRunsForTree.find(({ contestant }) => contestant?._id === run.contestantID);
    // One that was put in between has given others new numbers.
    const isLast = ofSameCar.every(
      ({ NRunTiming }) => (NRunTiming ?? 0) < (run.NRunTiming ?? Number.POSITIVE_INFINITY),
    );
    // With runs 1, 2 and 3 held, a new 4 is built from the known one, but a new 2 fails 2 < 2 and
    // the whole session is read. A run without a timing number counts as last.
    if (known && isLast) return [treeRun(run, known)];
    return readAvailableRuns(run.sessionID ? [run.sessionID] : []);
  }

  /** The newest of each run */
  const waiting = new Map<string, AllKPIRunSheetData>();
  // Where many cars finish their laps together, the plots draw them together.
  const take = throttle(() => {
    const runSheets = [...waiting.values()];
    waiting.clear();
    // Read before takeInRuns, so that each pushed run is compared with what was held until now.
    const { loadedRunSheets } = store.getState();
    const hasMoved = runSheets.some((run) => isElsewhere(run, loadedRunSheets[run._id]?.runSheet));
    takeInRuns(page, runSheets);
    if (!hasMoved) return;
    // A moved run concerns its old list and its new one, so all lists become stale, and that
    // before readLists asks for them.
    noteRunChange();
    readLists();
  }, ROUND);

  return {
    async added(runSheet: AllKPIRunSheetData | null) {
      log('A runSheet was added to the server', runSheet?._id);
      if (!runSheet) return;
      noteRunChange(runSheet);
      const { selectedEvents, primarySelection, secondarySelection } = store.getState();
      if ([primarySelection, secondarySelection].some(({ sessionID }) => sessionID === runSheet.sessionID)) readLists();
      if (!selectedEvents.some(({ value }) => value === runSheet.session?.event?._id)) return;
      try {
        // Taken before the await, so this is the tree as it stood when the reading began.
        const before = store.getState().availableRunsForTree;
        putAvailableRuns(page, await treeRuns(runSheet), { eventIDs: [], before });
      } catch (error) {
        logger.error('Unable to read an added run', error);
      }
    },

    removed(runSheet: { _id: string } | null) {
      log('A runSheet was removed from the server', runSheet?._id);
      if (!runSheet) return;
      // The news carries only an id, not the car or session, so no single list can be picked out.
      noteRunChange();
      forgetRuns(page, [runSheet._id]);
    },

    /** A run that is still being loaded is followed already, and is held from here on. */
    updated(pushed: AllKPIRunSheetData | null) {
      log('A runSheet was updated on the server', pushed?._id);
      if (!pushed) return;
      // A second push of a run within the round replaces the first, so three pushes for two runs
      // leave two sheets to take in.
      waiting.set(pushed._id, pushed);
      take();
    },

    info(run: { _id: string; info: string | null } | null) {
      log('Run info updated in session scope', run?._id);
      if (!run) return;
      // If the text is no different, the list stays the same object and update leaves the state
      // alone.
      update(({ availableRunsForTree }) => ({
        availableRunsForTree: replaced(availableRunsForTree, (one) =>
          one._id === run._id && one.info !== run.info ? { ...one, info: run.info } : one,
        ),
      }));
    },

    setupInfo(setup: { _id: string; setupInfo: string | null } | null) {
      log('Setup info updated in session scope', setup?._id);
      if (!setup) return;
      const { _id, setupInfo } = setup;
      // Several runs can share a setup, and each gets the text. A run without a setup object gets
      // one with an empty title; otherwise the held fields win over these defaults.
      update(({ availableRunsForTree }) => ({
        availableRunsForTree: replaced(availableRunsForTree, (one) =>
          one.setupID === _id && one.setup?.setupInfo !== setupInfo
            ? { ...one, setup: { title: '', chassisSpec: null, ...one.setup, _id, setupInfo } }
            : one,
        ),
      }));
    },
  };
}
