import { withOpenEdits } from '../../api/edits/edits.ts';
import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import { eventOf, treeRun } from './available-runs.ts';
import { withHeldSpec } from './chassis-specs.ts';
import { followChassisSpecs } from './followChassisSpecs.ts';
import { isLater } from './isLater.ts';
import type { LoadedRunSheet, OverviewSetup } from './overview-data.ts';
import type { OverviewPage, PageState } from './page.ts';
import { renamed } from './renamed.ts';
import { replaced } from './replaced.ts';
import { loadedRun, removeSims } from './runs.ts';

type Runs = PageState['loadedRunSheets'];

/** What has come over the socket since an answer was asked for is newer than it. */
const isOutdated = (answer: AllKPIRunSheetData, held: LoadedRunSheet | undefined, asked: Runs) =>
  !!held && held.runSheet !== asked[answer._id]?.runSheet && !isLater(answer.updatedAt, held.runSheet.updatedAt);

/** A setup is pushed on its own, too. */
function newestSetup({ setup }: AllKPIRunSheetData, held: OverviewSetup | null | undefined): OverviewSetup | null {
  const isHeldNewer = held?._id === setup?._id && isLater(held?.updatedAt, setup?.updatedAt);
  if (isHeldNewer && held) return held;
  return withHeldSpec(setup && withOpenEdits('UpdateCarSetupMutation', setup), held?.chassisSpec);
}

/**
 * Takes in runs with all that the page shows of them, whether the server has told of them or was asked. For an answer
 * `asked` are the runs that the page held when it asked.
 */
export function takeInRuns(page: OverviewPage, runSheets: readonly AllKPIRunSheetData[], asked?: Runs) {
  page.update((state) => {
    const isNew = (run: AllKPIRunSheetData) =>
      !page.gone.has(run._id) && !(asked && isOutdated(run, state.loadedRunSheets[run._id], asked));
    const taken = new Map(runSheets.filter(isNew).map((run) => [run._id, run]));
    if (taken.size === 0) return {};

    const loadedRunSheets = { ...state.loadedRunSheets };
    const droppedSims = new Set<string>();
    for (const [id, run] of taken) {
      const held = loadedRunSheets[id];
      const simIDs = new Set(run.simResultIDs);
      for (const simID of held?.runSheet.simResultIDs ?? []) if (simID && !simIDs.has(simID)) droppedSims.add(simID);
      loadedRunSheets[id] = loadedRun({ ...run, setup: newestSetup(run, held?.runSheet.setup) }, held);
    }
    const tree = replaced(state.availableRunsForTree, (one) => {
      const run = taken.get(one._id);
      return run ? treeRun(run, one) : one;
    });
    // One may have been moved to a session of another event.
    const events = new Set(state.selectedEvents.map(({ value }) => value));
    const isMoved = tree.some((run) => !events.has(eventOf(run)));
    const availableRunsForTree = isMoved ? tree.filter((run) => events.has(eventOf(run))) : tree;
    return {
      ...removeSims(state, droppedSims),
      ...renamed({ availableRunsForTree, loadedRunSheets }, [...taken.values()]),
    };
  });
  const stamps = runSheets.map(({ _id, setup }) => ({ runSheetID: _id, stamp: setup?.chassisSpec }));
  void followChassisSpecs(page, stamps);
}
