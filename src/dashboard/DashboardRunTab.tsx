/*
 * Draws one run of the strip and joins it to the store of the dashboard. Pointing at the tab or
 * focusing it fetches the run ahead of a click, a click selects it, and a double click adds it to
 * the plotted runs. Laps come from the store once the run is loaded there; until then the tab is
 * dimmed and shows the run as the list has it.
 */
import { memo, use, useMemo, useState } from 'react';
import { composeRunLabel } from '../analysis/data/composeRunLabel.ts';
import { ProtocolDashboardContext, useProtocolDashboardContext } from '../analysis/data/contexts.tsx';
import { fetcher } from '../api/fetcher.ts';
import { GetRunSheetByIdDocument } from '../api/generated/operations/GetRunSheetById.ts';
import { queryClient } from '../api/queryClient.ts';
import type { RunSummary } from '../runs/data/SessionDriverContext.tsx';
import { RunSheetTab } from '../runsheet/runs/RunSheetTab.tsx';
import { RunSheetTabContextProvider } from '../runsheet/runs/RunSheetTabContext.tsx';
import { cn } from '../ui/cn.ts';
import { InsertRunAfterButton } from './InsertRunAfterButton.tsx';

/** Milliseconds for which what was read ahead needn't be read again */
const FRESH = 10_000;

interface DashboardRunTabProps {
  run: RunSummary;
  isSelected: boolean;
  select: (runSheetID: string) => void;
}

/** A run in the strip. A double click puts it into the plots, too. */
export const DashboardRunTab = memo(({ run, isSelected, select }: DashboardRunTabProps) => {
  const page = use(ProtocolDashboardContext);
  const [hasFocus, setHasFocus] = useState(false);
  // Each selector picks only what this tab needs, so a change to another run does not draw it
  // again.
  const laps = useProtocolDashboardContext((data) => data.loadedRunSheets[run._id]?.runSheet.laps);
  const isLoaded = useProtocolDashboardContext((data) => !!data.loadedRunSheets[run._id]);
  // The page has each lap at once, and the list of runs a little later.
  const runSheet = useMemo(() => (isLoaded ? { ...run, laps: laps ?? null } : run), [run, isLoaded, laps]);

  const readAhead = () => {
    // React Query finds the result by this key, so reading ahead helps only a query that uses the
    // same one.
    const queryKey = ['GetRunSheetByID', { id: run._id }];
    // The promise can be dropped, because prefetchQuery does not reject. Within FRESH a second
    // visit of the pointer sends no request.
    void queryClient.prefetchQuery({
      queryKey,
      queryFn: fetcher(GetRunSheetByIdDocument, { id: run._id }),
      staleTime: FRESH,
    });
  };
  const addToPlots = () => {
    const { loadedRunSheets, setSelectedRuns } = page.getState();
    const label = composeRunLabel(loadedRunSheets, run._id) || run._id;
    // The updater gets the current runs, and returns the same array if the run is already among
    // them, so repeated double clicks add no duplicate.
    setSelectedRuns((runs) =>
      runs.some(({ value }) => value === run._id) ? runs : [...runs, { label, value: run._id }],
    );
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the run tree offers the same to the keyboard
    <div
      data-run-tab={run._id}
      className="relative flex shrink-0 select-none"
      onPointerEnter={readAhead}
      onFocus={() => {
        readAhead();
        // Focus events bubble in React, so this also runs for the buttons inside. Blur keeps the
        // state while the focus moves between them.
        setHasFocus(true);
      }}
      onBlur={({ currentTarget, relatedTarget }) => setHasFocus(currentTarget.contains(relatedTarget))}
      onDoubleClick={addToPlots}
    >
      <div className={cn('flex', !isLoaded && 'opacity-60')}>
        <RunSheetTabContextProvider runSheet={runSheet}>
          <RunSheetTab
            runSheet={runSheet}
            runSheetID={run._id}
            selectedRun={isSelected ? run._id : null}
            setSelectedRun={select}
            showCopyHandler
            trackTZ={run.session?.event?.track?.timeZone}
          />
        </RunSheetTabContextProvider>
      </div>
      <InsertRunAfterButton run={run} isNext={hasFocus} isChosen={isSelected} />
    </div>
  );
});
