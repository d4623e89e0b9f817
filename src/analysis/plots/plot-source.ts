/*
 * Narrows the loaded data of a page to what a plot draws: runs by the ids that are ticked or
 * selected, simulation results by the ids chosen in one data group. Neither loads anything, so an
 * id whose data is not there yet is left out of the result.
 */
import { notNullish } from '../../domain/guards.ts';
import type { LoadedRunSheet, LoadedSimResult, OverviewData } from '../data/overview-data.ts';

type Selections = Pick<
  OverviewData,
  'selectedRuns' | 'primarySelection' | 'secondarySelection' | 'secondarySelectionOn'
>;

export function wantedRunSheetIDs(data: Selections): ReadonlySet<string> {
  const { primarySelection, secondarySelection, secondarySelectionOn, selectedRuns } = data;
  // The secondary selection counts only while it is switched on, even if it still names a run.
  const selections = secondarySelectionOn ? [primarySelection, secondarySelection] : [primarySelection];
  const ids = [...selectedRuns.map(({ value }) => value), ...selections.map(({ runSheetID }) => runSheetID)];
  // A selection may have no run sheet; the set also merges a run that is both ticked and selected.
  return new Set(ids.filter(notNullish));
}

/** The loaded runs that somebody has ticked or selected */
export function plottedRuns(data: Selections & Pick<OverviewData, 'loadedRunSheets'>): LoadedRunSheet[] {
  const wanted = wantedRunSheetIDs(data);
  return Object.values(data.loadedRunSheets).filter(({ runSheet }) => wanted.has(runSheet._id));
}

type Sims = Pick<OverviewData, 'loadedSimResults' | 'selectedSimulations'>;

/** The loaded simulation results that are chosen in a data group */
export const plottedSimResults = ({ loadedSimResults, selectedSimulations }: Sims, group: string): LoadedSimResult[] =>
  (selectedSimulations[group] ?? []).map((id) => loadedSimResults[id]).filter(notNullish);
