import { throttle } from 'es-toolkit';
import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import { logger } from '../../frame/base/log.ts';
import { eventOf } from './available-runs.ts';
import { withHeldSpec } from './chassis-specs.ts';
import { followChassisSpecs } from './followChassisSpecs.ts';
import type { AvailableRun } from './overview-data.ts';
import type { OverviewPage } from './page.ts';
import { noteRunChange, readAvailableRuns } from './reads.ts';
import { forgetRuns, loadedRun, removeSims } from './runs.ts';

/** Milliseconds in which several pushed runs are taken together */
const ROUND = 100;

const log = (what: string, id: string | undefined) => logger.log(`RunSheetSubscriptionService: ${what}`, id);

const isOfSameCar = (a: AvailableRun) => (b: AvailableRun) =>
  a.session?._id === b.session?._id && a.contestant?._id === b.contestant?._id;

/** As much of a pushed setup as the label of its run needs. */
const treeSetup = ({ _id, setupInfo }: { _id: string; setupInfo: string | null }): AvailableRun['setup'] => ({
  _id,
  setupInfo,
  title: '',
  chassisSpec: null,
});

export function runReactions(page: OverviewPage, readLists: () => void) {
  const { gone, store, update } = page;

  /** What the tree shows of a run. A pushed one doesn't tell whether its car is hidden there. */
  async function availableRun(run: AllKPIRunSheetData): Promise<AvailableRun | undefined> {
    const { availableRunsForTree } = store.getState();
    const ofSameCar = availableRunsForTree.find(({ contestant }) => contestant?._id === run.contestantID);
    const { setup } = run;
    if (ofSameCar) return { ...run, contestant: ofSameCar.contestant, setup: setup && treeSetup(setup) };
    const runs = await readAvailableRuns(run.sessionID ? [run.sessionID] : []);
    return runs.find(({ _id }) => _id === run._id);
  }

  /** The newest of each run */
  const waiting = new Map<string, AllKPIRunSheetData>();
  // Where many cars finish their laps together, the plots draw them together.
  const take = throttle(() => {
    const runSheets = [...waiting.values()].filter(({ _id }) => !gone.has(_id));
    waiting.clear();
    update((state) => {
      const runs = { ...state.loadedRunSheets };
      const dropped = new Set<string>();
      for (const runSheet of runSheets) {
        const held = runs[runSheet._id];
        const simIDs = new Set(runSheet.simResultIDs);
        for (const id of held?.runSheet.simResultIDs ?? []) if (id && !simIDs.has(id)) dropped.add(id);
        const setup = withHeldSpec(runSheet.setup, held?.runSheet.setup?.chassisSpec);
        runs[runSheet._id] = loadedRun({ ...runSheet, setup }, held);
      }
      return { ...removeSims(state, dropped), loadedRunSheets: runs };
    });
    const stamps = runSheets.map(({ _id, setup }) => ({ runSheetID: _id, stamp: setup?.chassisSpec }));
    void followChassisSpecs(page, stamps);
  }, ROUND);

  return {
    async added(runSheet: AllKPIRunSheetData | null) {
      log('A runSheet was added to the server', runSheet?._id);
      if (!runSheet) return;
      noteRunChange(runSheet);
      const { selectedEvents, primarySelection, secondarySelection } = store.getState();
      if ([primarySelection, secondarySelection].some(({ sessionID }) => sessionID === runSheet.sessionID)) readLists();
      if (!selectedEvents.some(({ value }) => value === runSheet.session?.event?._id)) return;
      const run = await availableRun(runSheet).catch((error) => logger.error('Unable to read an added run', error));
      if (!run) return;
      update(({ availableRunsForTree, selectedEvents, selectedRuns }) => {
        const isSelected = selectedEvents.some(({ value }) => value === eventOf(run));
        if (!isSelected || gone.has(run._id) || availableRunsForTree.some(({ _id }) => _id === run._id)) return {};
        // Whoever looks at all runs of a car wants to see its next one, too.
        const chosen = new Set(selectedRuns.map(({ value }) => value));
        const isNext = availableRunsForTree.filter(isOfSameCar(run)).every(({ _id }) => chosen.has(_id));
        return {
          availableRunsForTree: [...availableRunsForTree, run],
          ...(isNext && { selectedRuns: [...selectedRuns, { label: run._id, value: run._id }] }),
        };
      });
    },

    removed(runSheet: { _id: string } | null) {
      log('A runSheet was removed from the server', runSheet?._id);
      if (!runSheet) return;
      noteRunChange();
      forgetRuns(page, [runSheet._id]);
    },

    /** A run that is still being loaded is followed already, and is held from here on. */
    updated(pushed: AllKPIRunSheetData | null) {
      log('A runSheet was updated on the server', pushed?._id);
      if (!pushed) return;
      waiting.set(pushed._id, pushed);
      take();
    },

    info(run: { _id: string; info: string | null } | null) {
      log('Run info updated in session scope', run?._id);
      if (!run) return;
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

/** The list itself if nothing in it has changed */
function replaced<Item>(list: readonly Item[], change: (item: Item) => Item): readonly Item[] {
  const next = list.map(change);
  return next.some((item, index) => item !== list[index]) ? next : list;
}
