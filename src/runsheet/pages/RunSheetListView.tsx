import { type Query, useIsFetching } from '@tanstack/react-query';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import type { QueryName } from '../../api/generated/types.ts';
import { BestValuesContextProvider } from '../../runs/data/BestValuesContext.tsx';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Info } from '../../ui/icons.ts';
import { useIsLate } from '../../ui/useIsLate.ts';
import { RunSheet } from '../card/RunSheet.tsx';
import { ScrollContextProvider } from '../card/ScrollContextProvider.tsx';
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

  const chosen = useKeptInView(runSheets.some(({ _id }) => _id === runSheetID) ? runSheetID : undefined);

  if (!sessionID && !contestantID) return <Hint>Please create a session for this event.</Hint>;
  if (!contestantID) return <Hint>Please assign a a contestant to this event.</Hint>;
  if (!sessionID) return <Hint>Please select a session/contestant combo above.</Hint>;
  if (!runSheets.length) {
    if (loading || error) return <DataState data={undefined} isError={!loading} loading="Loading" />;
    return <RunButton {...selection} showInfoMessages sessionError={sessionError} setSessionError={setSessionError} />;
  }
  return (
    <BestValuesContextProvider sessionID={sessionID} contestantID={contestantID}>
      <ScrollContextProvider>
        {runSheets.map(({ _id }) => (
          <div key={_id} ref={_id === runSheetID ? chosen : undefined} className="print:not-first:break-before-page">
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

/** Milliseconds without a change after which the cards above a run have got their content, and with it their height. */
const SETTLED = 2000;

/** Scrolls to the element of a run when another run is meant, and follows it until the page has settled. */
function useKeptInView(runSheetID?: string | null) {
  const element = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const list = element.current?.parentElement;
    if (!runSheetID || !list) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const observer = new ResizeObserver(() => {
      element.current?.scrollIntoView();
      clearTimeout(timer);
      timer = setTimeout(stop, SETTLED);
    });
    observer.observe(list);
    const end = new AbortController();
    const stop = () => {
      clearTimeout(timer);
      observer.disconnect();
      end.abort();
    };
    // From the first move on the person decides.
    for (const move of ['wheel', 'pointerdown', 'keydown']) addEventListener(move, stop, { signal: end.signal });
    return stop;
  }, [runSheetID]);
  return element;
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
