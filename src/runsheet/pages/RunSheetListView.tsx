import { type Query, useIsFetching } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import type { QueryName } from '../../api/generated/types.ts';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Info } from '../../ui/icons.ts';
import { useIsLate } from '../../ui/useIsLate.ts';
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
  const { sessionID, contestantID } = selection;
  const { runSheets, loading, error } = useSessionDriverContext();
  const [sessionError, setSessionError] = useState('');

  const list = useKeptInView({
    name: `${isRunCompare} ${sessionID} ${contestantID}`,
    runs: runSheets,
    chosenID: runSheetID,
  });

  if (!sessionID && !contestantID) return <Hint>Please create a session for this event.</Hint>;
  if (!contestantID) return <Hint>Please assign a a contestant to this event.</Hint>;
  if (!sessionID) return <Hint>Please select a session/contestant combo above.</Hint>;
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

/** The lists from which the selection above is made, one after another. */
const choices: readonly unknown[] = [
  'GetRaceSeriesListForContextMenu',
  'GetSeasonsFromRaceSeries',
  'GetSeasonForContextMenu',
  'GetEventForContextMenu',
] satisfies QueryName[];
const isFirstRead = ({ queryKey, state }: Query) => state.data === undefined && choices.includes(queryKey[0]);

/** What is missing for a run. Nobody knows before the lists are here, and each may be followed by the next. */
export function Hint({ children }: { children: ReactNode }) {
  const isKnown = useIsLate(useIsFetching({ predicate: isFirstRead }) === 0);
  if (!isKnown) return <DataState data={undefined} isError={false} loading="Loading" />;
  return (
    <p className="flex items-center justify-center gap-2 p-6 text-muted">
      <Info size={16} aria-hidden />
      {children}
    </p>
  );
}
