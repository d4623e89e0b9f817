import { useState } from 'react';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { RunSheet } from '../card/RunSheet.tsx';
import { ScrollContextProvider } from '../card/ScrollContextProvider.tsx';
import { AddRunToEndOfSessionButton } from '../runs/AddRunToEndOfSessionButton.tsx';
import { RunButton } from '../runs/RunButton.tsx';
import { RunStrip } from '../runs/RunStrip.tsx';
import { Hint, type RunSheetViewProps } from './RunSheetListView.tsx';

interface RunSheetTabsViewProps extends Pick<RunSheetViewProps, 'isFolded' | 'isManual' | 'isRunCompare'> {
  selection: Selection;
  updateSelection: (fields: Partial<Selection>) => void;
}

/** A strip of all runs, and the chosen one, else the latest, below it. */
export function RunSheetTabsView({
  selection,
  updateSelection,
  isFolded,
  isManual,
  isRunCompare,
}: RunSheetTabsViewProps) {
  const { eventID, sessionID, contestantID } = selection;
  const { runSheets, loading, error } = useSessionDriverContext();
  const [sessionError, setSessionError] = useState(false);

  const last = runSheets.at(-1);
  const chosen = runSheets.find(({ _id }) => _id === selection.runSheetID) ?? last;
  const setSelectedRun = (runSheetID: string) => updateSelection({ runSheetID });
  const adding = { eventID, sessionID, contestantID, sessionError, setSessionError, setSelectedRun };

  if (!sessionID || !contestantID) return <Hint>Please select a session/contestant combo above</Hint>;
  if (!runSheets.length && (loading || error))
    return <DataState data={undefined} isError={!loading} loading="Loading" />;
  if (!last || !chosen) return <RunButton {...adding} showInfoMessages />;
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <RunStrip runSheets={runSheets} selectedRun={chosen._id} setSelectedRun={setSelectedRun}>
        <AddRunToEndOfSessionButton {...adding} lastRunSheetOfThisSessionID={last._id} runSheetID={chosen._id} />
      </RunStrip>
      <ScrollContextProvider>
        <RunSheet
          key={chosen._id}
          runSheetID={chosen._id}
          hideHeader
          runSheetFolded={isFolded}
          lapManual={isManual}
          isRunCompare={isRunCompare}
        />
      </ScrollContextProvider>
    </BestValuesContextProvider>
  );
}
