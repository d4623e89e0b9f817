import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Info, LoaderCircle } from '../../ui/icons.ts';
import { RunSheet } from '../card/RunSheet.tsx';
import { BestValuesContextProvider } from '../data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../data/SessionDriverContext.tsx';
import { RunButton } from '../runs/RunButton.tsx';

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
  const { sessionID, contestantID } = selection;
  const { runSheets, loading, error } = useSessionDriverContext();
  const [sessionError, setSessionError] = useState(false);

  const chosen = useRef<HTMLDivElement>(null);
  const hasChosen = runSheets.some(({ _id }) => _id === runSheetID);
  useEffect(() => {
    if (hasChosen) chosen.current?.scrollIntoView();
  }, [hasChosen, runSheetID]);

  if (!sessionID && !contestantID) return <Hint>Please create a session for this event.</Hint>;
  if (!contestantID) return <Hint>Please assign a a contestant to this event.</Hint>;
  if (!sessionID) return <Hint>Please select a session/contestant combo above.</Hint>;
  if (loading) return <LoadingRuns />;
  if (!runSheets.length) {
    if (error) return <p className="p-6 text-center text-error">Unable to connect to the database.</p>;
    return <RunButton {...selection} showInfoMessages sessionError={sessionError} setSessionError={setSessionError} />;
  }
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <div className="min-h-0 flex-1 overflow-y-auto p-2 print:overflow-visible">
        <div className="flex flex-col gap-2">
          {runSheets.map(({ _id }) => (
            <div key={_id} ref={_id === runSheetID ? chosen : undefined}>
              <RunSheet runSheetID={_id} runSheetFolded={isFolded} lapManual={isManual} isRunCompare={isRunCompare} />
            </div>
          ))}
        </div>
      </div>
    </BestValuesContextProvider>
  );
}

export const Hint = ({ children }: { children: ReactNode }) => (
  <p className="flex items-center justify-center gap-2 p-6 text-muted">
    <Info size={16} aria-hidden />
    {children}
  </p>
);

export const LoadingRuns = () => (
  <p role="status" className="flex items-center justify-center gap-2 p-6 text-muted">
    <LoaderCircle size={16} className="animate-spin" aria-hidden />
    Loading...
  </p>
);
