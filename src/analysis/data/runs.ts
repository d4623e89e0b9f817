import { showRemoved } from '../../api/edits/showListed.ts';
import type { GetRunsForSessionByDriverQuery } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { notNullish } from '../../domain/guards.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';
import type { Selection } from '../../frame/SelectionContext.tsx';
import type { LoadedRunSheet, OverviewRunSheet, RunSimResult, SimSelection } from './overview-data.ts';
import type { OverviewPage, PageState } from './page.ts';

/** Newer is also what has no time yet. */
const timeOf = ({ updatedAt }: RunSimResult) => (updatedAt ? Date.parse(updatedAt) : Number.POSITIVE_INFINITY);
const hasValues = ({ status }: RunSimResult) => !status || status === 'COMPLETE';

/** One that is still running, or has failed, has no values, so it doesn't hide the last one that has. */
function newestSimResults({ simResults }: OverviewRunSheet): LoadedRunSheet['simResults'] {
  const newest: LoadedRunSheet['simResults'] = {};
  for (const result of (simResults ?? []).filter(notNullish)) {
    const held = result.simType && newest[result.simType];
    if (!result.simType) continue;
    const isBetter =
      !held || (hasValues(result) === hasValues(held) ? timeOf(result) >= timeOf(held) : hasValues(result));
    if (isBetter) newest[result.simType] = result;
  }
  return newest;
}

/** A run sheet with the colour and number that it has already */
export const loadedRun = (runSheet: OverviewRunSheet, held?: LoadedRunSheet): LoadedRunSheet => ({
  color: held?.color,
  runSheet,
  NRunConsecutive: held?.NRunConsecutive ?? 0,
  simResults: newestSimResults(runSheet),
});

const withoutKeys = <Entry>(map: Readonly<Record<string, Entry>>, keys: ReadonlySet<string>) =>
  Object.keys(map).some((key) => keys.has(key))
    ? Object.fromEntries(Object.entries(map).filter(([key]) => !keys.has(key)))
    : map;

export const withoutSims = (selection: SimSelection, ids: ReadonlySet<string>): SimSelection =>
  Object.values(selection).some((group) => group.some((id) => ids.has(id)))
    ? Object.fromEntries(Object.entries(selection).map(([name, group]) => [name, group.filter((id) => !ids.has(id))]))
    : selection;

export function removeSims({ ownSimResults, selectedSimulations }: PageState, ids: ReadonlySet<string>) {
  return {
    ownSimResults: withoutKeys(ownSimResults, ids),
    selectedSimulations: withoutSims(selectedSimulations, ids),
  };
}

/** Unloads runs with their simulation results. */
export function dropRuns(state: PageState, ids: ReadonlySet<string>): Partial<PageState> {
  const sims = Object.values(state.ownSimResults).filter(({ runSheetID }) => runSheetID && ids.has(runSheetID));
  return {
    loadedRunSheets: withoutKeys(state.loadedRunSheets, ids),
    ...removeSims(state, new Set(sims.map(({ _id }) => _id))),
  };
}

const LIST = 'GetRunsForSessionByDriver';

/** The runs of the selected car in its session, as their strip shows them */
function listedRuns({ sessionID, contestantID }: Selection) {
  const answer = queryClient.getQueryData<GetRunsForSessionByDriverQuery>([LIST, { sessionID, contestantID }]);
  return answer?.runSheets?.items?.filter(notNullish) ?? [];
}

/** Takes run sheets that the server no longer has out of everything that names them. */
export function forgetRuns({ gone, store, update }: OverviewPage, runSheetIDs: readonly string[]) {
  if (runSheetIDs.length === 0) return;
  const ids = new Set(runSheetIDs);
  for (const id of ids) gone.add(id);
  const { primarySelection, secondarySelection, setPrimarySelection, setSecondarySelection } = store.getState();
  const shown = listedRuns(primarySelection).find(({ _id }) => _id === primarySelection.runSheetID);
  for (const _id of ids) showRemoved({ _id }, [{ queryKey: [LIST] }]);
  update((state) => ({
    ...dropRuns(state, ids),
    selectedRuns: without(state.selectedRuns, ({ value }) => ids.has(value)),
    availableRunsForTree: without(state.availableRunsForTree, ({ _id }) => ids.has(_id)),
  }));
  // The last run follows at once: what shows one needn't be built anew.
  const next = (selection: Selection) => ({ NRun: null, runSheetID: listedRuns(selection).at(-1)?._id ?? null });
  if (ids.has(primarySelection.runSheetID ?? '')) setPrimarySelection(next(primarySelection));
  if (ids.has(secondarySelection.runSheetID ?? '')) setSecondarySelection(next(secondarySelection));
  // Who was writing in it must notice.
  if (shown && ids.has(shown._id)) showPrimaryNotification(`Run ${shown.NRunTiming || shown.NRun} was deleted`);
}

export const without = <Item>(list: readonly Item[], isMeant: (item: Item) => boolean) =>
  list.some(isMeant) ? list.filter((item) => !isMeant(item)) : list;
