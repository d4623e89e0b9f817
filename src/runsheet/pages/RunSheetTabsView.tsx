import { useEffect, useRef, useState } from 'react';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { RunSheet } from '../card/RunSheet.tsx';
import { ScrollContextProvider } from '../card/ScrollContextProvider.tsx';
import { BestValuesContextProvider } from '../data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../data/SessionDriverContext.tsx';
import { AddRunToEndOfSessionButton } from '../runs/AddRunToEndOfSessionButton.tsx';
import { RunButton } from '../runs/RunButton.tsx';
import { RunSheetTab } from '../runs/RunSheetTab.tsx';
import { RunSheetTabContextProvider } from '../runs/RunSheetTabContext.tsx';
import { Hint, LoadingRuns, type RunSheetViewProps } from './RunSheetListView.tsx';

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
  const strip = useRef<HTMLDivElement>(null);
  const count = runSheets.length;
  useEffect(() => {
    if (count) strip.current?.scrollTo({ left: strip.current.scrollWidth });
  }, [count]);

  const last = runSheets.at(-1);
  const chosen = runSheets.find(({ _id }) => _id === selection.runSheetID) ?? last;
  const setSelectedRun = (runSheetID: string) => updateSelection({ runSheetID });
  const adding = { eventID, sessionID, contestantID, sessionError, setSessionError, setSelectedRun };

  if (!sessionID || !contestantID) return <Hint>Please select a session/contestant combo above</Hint>;
  if (loading) return <LoadingRuns />;
  if (error && !count) return <WarningMessage classNames="my-6" text="Unable to connect to the database." />;
  if (!last || !chosen) return <RunButton {...adding} showInfoMessages />;
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <div ref={strip} className="flex shrink-0 gap-1 overflow-x-auto border-b border-line p-1 print:hidden">
        {runSheets.map((runSheet, index) => (
          <RunSheetTabContextProvider key={runSheet._id} runSheet={runSheet}>
            <RunSheetTab
              runSheet={runSheet}
              runSheetID={runSheet._id}
              index={index}
              selectedRun={chosen._id}
              setSelectedRun={setSelectedRun}
              trackTZ={runSheets[0].session?.event?.track?.timeZone}
            />
          </RunSheetTabContextProvider>
        ))}
        <AddRunToEndOfSessionButton {...adding} lastRunSheetOfThisSessionID={last._id} runSheetID={chosen._id} />
      </div>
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
