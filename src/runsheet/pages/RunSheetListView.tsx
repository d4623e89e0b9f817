/*
 * Renders the runs of the current session and car as a column of run sheets in one scroll
 * container. The runs come from the surrounding context, while the props say how the sheets are
 * shown and which one is chosen. Before the list there are hints for an incomplete selection, a
 * loading or error state, and a button for the first run.
 */
import { useState } from 'react';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { SelectionHint } from '../../runs/selection/SelectionHint.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { RunSheet } from '../card/RunSheet.tsx';
import { ScrollContextProvider } from '../card/ScrollContextProvider.tsx';
import { RunButton } from '../runs/RunButton.tsx';
import { useKeptInView } from './useKeptInView.ts';

export interface RunSheetViewProps {
  sessionID?: string | null;
  contestantID?: string | null;
  eventID?: string | null;
  isFolded: boolean;
  /** Laps are typed in by hand. */
  isManual: boolean;
  isRunCompare: boolean;
}

/** All runs, one below the other. A run that was just added or chosen, `runSheetID`, comes into view. */
export function RunSheetListView({
  isFolded,
  isManual,
  isRunCompare,
  runSheetID,
  ...selection
}: RunSheetViewProps & { runSheetID?: string | null }) {
  // The rest still holds the `eventID`, and the run button below gets all three ids from it.
  const { sessionID, contestantID } = selection;
  const { runSheets, loading, error } = useSessionDriverContext();
  const [sessionError, setSessionError] = useState('');

  // The name tells lists apart, so the same session and car count as another list when runs are
  // compared. The result is the ref of the scroll container.
  const list = useKeptInView({
    name: `${isRunCompare} ${sessionID} ${contestantID}`,
    runs: runSheets,
    chosenID: runSheetID,
  });

  // Has to come first: with both ids missing, the next check would ask for a contestant although
  // there is no session yet.
  if (!sessionID && !contestantID) return <SelectionHint>Please create a session for this event.</SelectionHint>;
  if (!contestantID) return <SelectionHint>Please assign a a contestant to this event.</SelectionHint>;
  if (!sessionID) return <SelectionHint>Please select a session/contestant combo above.</SelectionHint>;
  // An empty list means "no runs" only once loading has ended without an error; before that the
  // button would offer a first run too early.
  if (!runSheets.length) {
    if (loading || error) return <DataState data={undefined} isError={!loading} loading="Loading" />;
    return <RunButton {...selection} showInfoMessages sessionError={sessionError} setSessionError={setSessionError} />;
  }
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <ScrollContextProvider ref={list}>
        {runSheets.map(({ _id }) => (
          <div key={_id} className="print:not-first:break-before-page">
            <RunSheet
              runSheetID={_id}
              isChosen={_id === runSheetID}
              runSheetFolded={isFolded}
              lapManual={isManual}
              isRunCompare={isRunCompare}
            />
          </div>
        ))}
      </ScrollContextProvider>
    </BestValuesContextProvider>
  );
}
