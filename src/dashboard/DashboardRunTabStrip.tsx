/*
 * Shows the runs of a session and car as tabs, with a button at the end for another run. Without a
 * session or car it gives a hint, without runs either the state of loading or a button to add the
 * first. Beside this, an effect keeps the selection on a run that exists.
 */
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Selection } from '../frame/SelectionContext.tsx';
import { BestValuesContextProvider } from '../runs/data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../runs/data/SessionDriverContext.tsx';
import { SelectionHint } from '../runs/selection/SelectionHint.tsx';
import { AddRunToEndOfSessionButton } from '../runsheet/runs/AddRunToEndOfSessionButton.tsx';
import { RunButton } from '../runsheet/runs/RunButton.tsx';
import { RunTabs } from '../runsheet/runs/RunStrip.tsx';
import { DataState } from '../ui/DataState.tsx';
import { DashboardRunTab } from './DashboardRunTab.tsx';

interface DashboardRunTabStripProps {
  selection: Selection;
  setSelection: (fields: Partial<Selection>) => void;
  label: string;
}

/** The runs of the selected car and session, of which one is always chosen. */
export function DashboardRunTabStrip({ selection, setSelection, label }: DashboardRunTabStripProps) {
  const { eventID, sessionID, contestantID, runSheetID } = selection;
  const { runSheets, loading, error } = useSessionDriverContext();
  const [sessionError, setSessionError] = useState('');
  // Stays the same function as long as setSelection does, which lets the memoised tabs skip
  // renders.
  const select = useCallback((runSheetID: string) => setSelection({ runSheetID }), [setSelection]);
  // Has to stand above the early returns, since hooks must run on every render. With an empty list
  // it does nothing.
  useChosenRun(runSheetID, runSheets, select);

  if (!sessionID || !contestantID)
    return <SelectionHint>Please select a session/contestant combo above.</SelectionHint>;
  const last = runSheets.at(-1);
  // Loading and errors take over only while there are no runs. Tabs that are already there stay
  // during a reload.
  if (!last && (loading || error))
    return (
      <DataState
        data={undefined}
        isError={!!error}
        loading="Loading runsheets for selected session..."
        // As high as the tabs that come: the workspace below stays in its place.
        className="flex min-h-24 items-center justify-center"
      />
    );
  // Both ways of adding a run share this, so an error set by one is still there when the other
  // takes its place.
  const adding = { eventID, sessionID, contestantID, sessionError, setSessionError, setSelectedRun: select };
  if (!last) return <RunButton {...adding} showInfoMessages />;
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <RunTabs count={runSheets.length} selectedRun={runSheetID} label={label}>
        {runSheets.map((run) => (
          <DashboardRunTab key={run._id} run={run} isSelected={run._id === runSheetID} select={select} />
        ))}
        <AddRunToEndOfSessionButton
          {...adding}
          lastRunSheetOfThisSessionID={last._id}
          runSheetID={runSheetID ?? undefined}
        />
      </RunTabs>
    </BestValuesContextProvider>
  );
}

/** Chooses the last run where none is chosen, or where the chosen one has gone. One that was just added is awaited. */
function useChosenRun(
  runSheetID: string | null,
  runSheets: readonly { _id: string }[],
  select: (runSheetID: string) => void,
) {
  // The last chosen run that was found in the list. It tells a run that has gone from one that has
  // not arrived.
  const seen = useRef<string>(undefined);
  const check = useEffectEvent(() => {
    const last = runSheets.at(-1);
    if (!last) return;
    // With a and b listed and b chosen, b is noted; if b then goes, it equals the noted one and a
    // is chosen. A new c is neither listed nor noted, so the choice waits until the list has it.
    if (runSheets.some(({ _id }) => _id === runSheetID)) seen.current = runSheetID ?? undefined;
    else if (!runSheetID || runSheetID === seen.current) select(last._id);
  });
  // The effect event sees the latest select without being a dependency, so only a change of the
  // choice or of the list starts the check.
  useEffect(() => check(), [runSheetID, runSheets]);
}
