/*
 * Shows the runs of one session and contestant as a strip of tabs, with a single run sheet below
 * it. Which run that is comes from useShownRun, fed with the chosen ID and the latest run as a
 * fallback. A choice made in the strip, or by adding a run, goes out through updateSelection and
 * comes back in the selection prop. As long as there is no run to show, a hint, a loading or error
 * state, or an add button takes the place of the whole view.
 */
import { useState } from 'react';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { isDeletedHere, useDeletedRun } from '../../runs/data/deleted-runs.ts';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { SelectionHint } from '../../runs/selection/SelectionHint.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { KeptHeight, KeptLook } from '../blocks/KeptLook.tsx';
import { DeletedRun } from '../card/DeletedRun.tsx';
import { RunSheet } from '../card/RunSheet.tsx';
import { ScrollContextProvider } from '../card/ScrollContextProvider.tsx';
import { AddRunToEndOfSessionButton } from '../runs/AddRunToEndOfSessionButton.tsx';
import { RunButton } from '../runs/RunButton.tsx';
import { RunStrip } from '../runs/RunStrip.tsx';
import { useShownRun } from '../runs/useShownRun.ts';
import type { RunSheetViewProps } from './RunSheetListView.tsx';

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
  // Held here because both add buttons get it: the message outlives the switch from the empty view
  // to the strip.
  const [sessionError, setSessionError] = useState('');

  const last = runSheets.at(-1);
  const shownID = useShownRun({
    place: `${sessionID} ${contestantID}`,
    runSheets,
    chosenID: selection.runSheetID,
    otherwise: last,
  });
  // Runs before the early returns below, as React needs the same hooks in the same order on each
  // render, so shownID may still be undefined here.
  const deletion = useDeletedRun(shownID);
  // Whoever deletes a run goes on with the latest.
  const deleted = shownID && !isDeletedHere(shownID) ? deletion : undefined;
  const setSelectedRun = (runSheetID: string) => updateSelection({ runSheetID });
  const adding = { eventID, sessionID, contestantID, sessionError, setSessionError, setSelectedRun };

  if (!sessionID || !contestantID) return <SelectionHint>Please select a session/contestant combo above</SelectionHint>;
  // Only an empty list gives way to this state: runs that are already there stay on screen during
  // a reload or after an error. One of the two flags is set here, so "not loading" means "failed".
  if (!runSheets.length && (loading || error))
    return <DataState data={undefined} isError={!loading} loading="Loading" />;
  if (!shownID) return <RunButton {...adding} showInfoMessages />;
  // Sheet and deletion notice are keyed by the run, so another run mounts them anew and no local
  // state is carried over. For a deleted run the add button gets no runSheetID, which disables its
  // copy entry.
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <RunStrip runSheets={runSheets} selectedRun={shownID} setSelectedRun={setSelectedRun}>
        <AddRunToEndOfSessionButton
          {...adding}
          lastRunSheetOfThisSessionID={last?._id}
          runSheetID={deleted ? undefined : shownID}
        />
      </RunStrip>
      <ScrollContextProvider>
        <KeptLook>
          {deleted ? (
            <DeletedRun key={shownID} text={deleted} />
          ) : (
            <KeptHeight isOpen>
              <RunSheet
                key={shownID}
                runSheetID={shownID}
                isChosen
                hideHeader
                runSheetFolded={isFolded}
                lapManual={isManual}
                isRunCompare={isRunCompare}
              />
            </KeptHeight>
          )}
        </KeptLook>
      </ScrollContextProvider>
    </BestValuesContextProvider>
  );
}
