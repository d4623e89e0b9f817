/*
 * Keeps what a page holds of simulation results in step with the server's events. A new result
 * joins the selection of the main run, a removed one is taken out of the state and out of its run,
 * and an updated one is merged into the copies held. Changes go through `update`, and those that
 * alter a run rebuild it with `loadedRun` from the new run sheet and the run held before.
 */
import type { AllSimResultScalarVars, SimResultInfosForStagingAreaVars } from '../../api/generated/types.ts';
import { logger } from '../../frame/base/log.ts';
import type { OverviewPage } from './page.ts';
import { loadedRun, removeSims } from './runs.ts';

type Added = Pick<AllSimResultScalarVars, '_id' | 'runSheetID' | 'status'>;

/** The run sheet of a result is pushed with it, so only what the page holds of the result itself is looked after here. */
export function simReactions({ gone, store, update }: OverviewPage) {
  return {
    /** The main run shows its new result wherever simulations are shown. */
    added(result: Added | null) {
      logger.log('Overview: simResult was added to the server');
      if (result?.status !== 'COMPLETE') return;
      // Results of runs other than the main one don't change the selection. The check for a
      // missing id comes first, so that two absent ids don't count as equal.
      if (!result.runSheetID || result.runSheetID !== store.getState().primarySelection.runSheetID) return;
      // The id goes into every group, but a group that has it already keeps its array, so an event
      // told twice adds nothing twice.
      update(({ selectedSimulations }) => ({
        selectedSimulations: Object.fromEntries(
          Object.entries(selectedSimulations).map(([group, ids]) => [
            group,
            ids.includes(result._id) ? ids : [...ids, result._id],
          ]),
        ),
      }));
    },

    removed(result: { _id: string; runSheetID: string | null } | null) {
      logger.log('Overview: simResult was removed to the server');
      if (!result) return;
      const { _id, runSheetID } = result;
      gone.add(_id);
      update((state) => {
        const run = state.loadedRunSheets[runSheetID ?? ''];
        const simResults = run?.runSheet.simResults?.filter((one) => one?._id !== _id);
        // True only if the filter has dropped something: 3 results with one removed leave 2, and 2
        // < 3. Otherwise the run is left as it is.
        const isNamed = simResults && simResults.length < (run.runSheet.simResults?.length ?? 0);
        return {
          ...removeSims(state, new Set([_id])),
          ...(isNamed && {
            loadedRunSheets: {
              ...state.loadedRunSheets,
              [run.runSheet._id]: loadedRun({ ...run.runSheet, simResults }, run),
            },
          }),
        };
      });
    },

    updated(result: SimResultInfosForStagingAreaVars | null) {
      if (result?.status !== 'COMPLETE') return;
      const { _id, data, runSheetID } = result;
      update((state) => {
        const held = state.ownSimResults[_id];
        const run = state.loadedRunSheets[runSheetID ?? ''];
        const simResults = run?.runSheet.simResults?.map((one) =>
          one?._id === _id ? { ...one, ...scalars(result) } : one,
        );
        // Each part is added only if the page holds the result or the run. An update without
        // `data` keeps the data held before.
        return {
          ...(held && {
            ownSimResults: {
              ...state.ownSimResults,
              [_id]: { ...held, ...scalars(result), data: data ?? held.data },
            },
          }),
          ...(run && {
            loadedRunSheets: {
              ...state.loadedRunSheets,
              [run.runSheet._id]: loadedRun({ ...run.runSheet, simResults: simResults ?? null }, run),
            },
          }),
        };
      });
    },
  };
}

/**
 * Picks the fields by name so that `data` stays out of the entries in a run sheet; `updated` adds
 * it for `ownSimResults` alone.
 */
const scalars = ({
  createdAt,
  name,
  refValues,
  requesterID,
  simType,
  status,
  updatedAt,
  ...result
}: SimResultInfosForStagingAreaVars) => ({
  createdAt,
  name,
  refValues,
  requesterID,
  simType,
  status,
  updatedAt,
  simulationDriveFile: result.simulationDriveFile,
  simulationDriveFileID: result.simulationDriveFileID,
});
