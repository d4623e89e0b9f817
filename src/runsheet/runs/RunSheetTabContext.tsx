/*
 * Works out once per run what its tab displays and hands it down by context, so the parts of a tab
 * read it without props. The provider joins the run's own data with laps typed in, the driver's
 * name and the last push time, which depends on the other runs too.
 */
import { createContext, type ReactNode, use, useMemo } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { driverName } from '../../domain/names.ts';
import { findBestLapTime } from '../../runs/data/best-laps.ts';
import { type RunSummary, useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { useDriverName } from '../../runs/data/useDriverName.ts';
import { useTypedLaps, withTypedLaps } from '../../runs/data/useTypedLaps.ts';
import { runSheetEndTimeByLaps } from './run-end-time.ts';

/** What a run's tab says about it. */
function summaryOf(run?: RunSummary, typedLaps = '') {
  // Null laps don't count: 12 entries with 2 nulls give NLaps 10. Typed laps affect the best time
  // only, not this number.
  const laps = run?.laps?.filter(notNullish) ?? [];
  return {
    bestLapTime: findBestLapTime(withTypedLaps(laps, typedLaps)).bestLapTime,
    NLaps: laps.length,
    NRun: run?.NRun ?? 0,
    NRunTiming: run?.NRunTiming ?? 0,
    // "Start Now" shows before the server has worked out the times.
    startTime: run?.startTime ?? run?.startTimeLTS,
    sessionEndTime: run?.session?.tSessionEnd,
    runDescription: run?.runDescription ?? '',
    driver: driverName(run?.driver),
    info: run?.info,
    setupID: run?.setupID,
    setupInfo: run?.setup?.setupInfo,
  };
}

/**
 * Outside a provider a tab reads the summary of no run, with zeros and empty texts in place of a
 * missing object.
 */
const RunSheetTabContext = createContext({ ...summaryOf(), lastPushTime: undefined as number | undefined });

export const useRunSheetTabContext = () => use(RunSheetTabContext);

export function RunSheetTabContextProvider({ runSheet, children }: { runSheet?: RunSummary; children: ReactNode }) {
  const { runSheets } = useSessionDriverContext();
  const typedLaps = useTypedLaps(runSheet?._id ?? '');
  const summary = useMemo(() => summaryOf(runSheet, typedLaps), [runSheet, typedLaps]);
  // Kept as a number because a new Date object would differ each time, and the memo below would
  // then renew the context for an unchanged time.
  const lastPushTime = useMemo(
    () => runSheet && runSheetEndTimeByLaps(runSheet, runSheets).lastPushTime?.getTime(),
    [runSheet, runSheets],
  );
  const driver = useDriverName(runSheet?._id, runSheet?.driver);
  // The driver comes after the spread, so it replaces the name from the summary.
  const tab = useMemo(() => ({ ...summary, lastPushTime, driver }), [summary, lastPushTime, driver]);
  return <RunSheetTabContext value={tab}>{children}</RunSheetTabContext>;
}
