/*
 * Reads the runs, simulation results, labels and loading state for one plot from the store of its
 * page. The time base decides which side is filled: with samples the runs are empty, otherwise the
 * results and labels are.
 */
import { useShallow } from 'zustand/react/shallow';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { composeRunLabel } from '../data/composeRunLabel.ts';
import type { OverviewData } from '../data/overview-data.ts';
import { useOverviewDataByIntention } from '../useOverviewDataByIntention.ts';
import { plottedRuns, plottedSimResults, wantedRunSheetIDs } from './plot-source.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';

/**
 * Shared, so that an unused side is the same array on each render.
 */
const none: never[] = [];

/** What a plot reads of its page: each value stays the same until something that this plot shows changes. */
export function usePlotSource({ dataGroup, timeBase }: Partial<PlotTabConfig>) {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const usePage = <Value>(select: (data: OverviewData) => Value) => useOverviewDataByIntention(intendedFor, select);
  const isSim = timeBase === 'Sim';
  const simsOf = (data: OverviewData) => (isSim && dataGroup ? plottedSimResults(data, dataGroup) : none);
  // Labels keep the order of the results, so both can be matched by index. Without a run label,
  // the result's own name stands in.
  const labelOf = (data: OverviewData) => (result: OverviewData['loadedSimResults'][string]) =>
    composeRunLabel(data.loadedRunSheets, result.runSheetID) || (result.name ?? '');
  // The selectors build new arrays on each call; the shallow comparison keeps the previous one
  // while its items are the same.
  return {
    runs: usePage(useShallow((data) => (isSim ? none : plottedRuns(data)))),
    simResults: usePage(useShallow(simsOf)),
    runLabels: usePage(useShallow((data) => simsOf(data).map(labelOf(data)))),
    coloringMethod: usePage((data) => data.colorSettings?.method),
    /** Something that was chosen is still on its way. */
    isLoading: usePage((data) => data.dataIsLoading && wantedRunSheetIDs(data).size > 0),
  };
}
