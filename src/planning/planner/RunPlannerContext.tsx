import { uniqBy } from 'es-toolkit';
import { type ReactNode, useMemo, useState } from 'react';
import { type OpenValue, useOpenValues } from '../../api/edits/edits.ts';
import { readPlanAgain } from '../../api/edits/run-plans.ts';
import { useGetRunPlannerWithSessionEventDataQuery } from '../../api/generated/operations/GetRunPlannerWithSessionEventData.ts';
import { RunPlanUpdatedDocument } from '../../api/generated/operations/RunPlanUpdated.ts';
import type { GetRunPlannerWithSessionEventDataQuery, RunPlanRunRunSheetVars } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { hasBegun } from '../../domain/driven-laps.ts';
import { notNullish } from '../../domain/guards.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { useNow } from '../../frame/useNow.ts';
import { useMovedSession } from '../../runs/data/useMovedSession.ts';
import { DataState } from '../../ui/DataState.tsx';
import { useCalculateTZEvent } from '../../ui/domain/track-time-zones.ts';
import { isRunPlanEditable } from '../isRunPlanEditable.ts';
import { useRunPlanEventTyreMileageContext } from '../tyre-mileage/RunPlanEventTyreMileageContext.tsx';
import {
  buildRunPlanDriverData,
  buildRunPlanSessionData,
  buildRunPlanSummaryData,
  type Driver,
} from './data/figures.ts';
import { type MergedRunPlanRun, mergedRunsOf, type RunPlan, runBeforeSession } from './data/run-plan.ts';
import { waitingRunsOf } from './data/waiting-runs.ts';
import { RunPlannerPlaceholder } from './RunPlannerPlaceholder.tsx';

type Answer = GetRunPlannerWithSessionEventDataQuery;

/** What the fields of a planned run offer. */
function buildRunPlanEventAndSessionData(answer: Answer | undefined) {
  const { session, contestant } = answer?.runPlan ?? {};
  const ofEvent = session?.event?.contestants?.flatMap((entry) => entry?.drivers ?? []) ?? [];
  const ofContestant = contestant?.drivers ?? [];
  const drivers: Driver[] = (ofEvent.some(Boolean) ? ofEvent : ofContestant).filter(notNullish);
  return {
    drivers: uniqBy(drivers, ({ _id }) => _id),
    lapSequences: answer?.lapSequences?.items?.filter(notNullish) ?? [],
    preAndPostRunActionItems: (answer?.userEnums?.items ?? []).flatMap((item) =>
      item && 'name' in item && item.name && item.type ? { _id: item._id, name: item.name } : [],
    ),
  };
}

const noneWaiting: readonly OpenValue[] = [];

const emptyPlan = { _id: '', runs: [{ _id: '' }] } as unknown as RunPlan;
/** For a row that is drawn once more after its run is gone. */
const [noRun] = mergedRunsOf(emptyPlan, [], null);

function viewOf(
  answer: Answer | undefined,
  runs: readonly MergedRunPlanRun[],
  runSheets: readonly RunPlanRunRunSheetVars[],
) {
  const runPlan = answer?.runPlan ?? undefined;
  const offered = buildRunPlanEventAndSessionData(answer);
  return {
    runPlan,
    /** By the signed-in person */
    isEditable: isRunPlanEditable(),
    /** By their place in the plan */
    runs,
    runByID: new Map(runs.map((run) => [run._id, run])),
    /** Added by this person, and not made by the server yet */
    waitingRuns: noneWaiting,
    /** Of the plan's session */
    runSheets,
    ...offered,
    raceSeriesID: runPlan?.session?.event?.season?.raceSeries?._id ?? null,
    sessionData: buildRunPlanSessionData(runPlan?.session, runs, runSheets),
    summaryData: buildRunPlanSummaryData(runPlan, runs, runSheets),
    driverData: buildRunPlanDriverData(runs, offered.drivers),
    trackTimeZone: undefined as string | undefined,
  };
}

const { LiveProvider, useLive, useLatest } = createLive(viewOf(undefined, [], []));

/** One value of the plan around the component, which redraws only when that value changes. */
export const useRunPlannerContext = useLive;
/** May the signed-in person change the plan? */
export const useIsEditable = () => useLive(({ isEditable }) => isEditable);
/** The number that the next run will have. */
export const nextNumber = ({ runs, waitingRuns }: ReturnType<ReturnType<typeof useLatest>>) =>
  runs.length + waitingRuns.length + 1;
/** For event handlers: gives the view of the moment in which it is called. */
export const useLatestRunPlanner = useLatest;
/** The same for one of its runs. */
export const usePlannedRun = <Value,>(runID: string, select: (run: MergedRunPlanRun) => Value): Value =>
  useLive(({ runByID }) => select(runByID.get(runID) ?? noRun));

/** Milliseconds between two looks at the clock */
const STEP = 10_000;

/** The time, from the first run to the end of the session: then it moves what is still to come. */
function useSessionClock(plan: RunPlan | null | undefined, runSheets: readonly RunPlanRunRunSheetVars[]) {
  const now = useNow(STEP);
  const end = millisecondsOf(plan?.session?.tSessionEnd);
  if (!runSheets.some((run) => hasBegun(run, now))) return undefined;
  return now > end ? end + 1 : now;
}

interface RunPlannerContextProviderProps {
  runPlanID: string;
  sessionID: string;
  eventID: string;
  children: ReactNode;
}

/** A run plan with its runs on the session's clock, beside what was driven so far. */
export function RunPlannerContextProvider({ runPlanID, sessionID, eventID, children }: RunPlannerContextProviderProps) {
  const { data, isPending, isError } = useGetRunPlannerWithSessionEventDataQuery({ runPlanID });
  useSubscription({ query: RunPlanUpdatedDocument, variables: { runPlanID } }, () => void readPlanAgain(runPlanID));
  const areTyresLoading = useRunPlanEventTyreMileageContext(({ isLoading }) => isLoading);
  const allRunSheets = useRunPlanEventTyreMileageContext(({ runSheets }) => runSheets);
  const mileages = useRunPlanEventTyreMileageContext(({ actualMileageData }) => actualMileageData);
  const sessions = useRunPlanEventTyreMileageContext(({ availableSessions }) => availableSessions);
  const { trackTZ } = useCalculateTZEvent({ eventID });

  const runSheets = useMemo(() => allRunSheets.filter((run) => run.sessionID === sessionID), [allRunSheets, sessionID]);
  const runBefore = runBeforeSession(sessionID, allRunSheets, sessions);
  const previousID = sessions?.find(({ _id }) => _id === sessionID)?.prevSessionID;
  // Until it is over, the runs that are planned there come first.
  const previousSession = sessions?.find(({ _id }) => _id === previousID);
  useMovedSession(previousSession, () => {
    void queryClient.invalidateQueries({ queryKey: ['GetSessionListWithTimes'] });
  });
  const plan = data?.runPlan;
  // The layout's track is known at once; and a plan whose track has no zone still has a clock.
  const trackTimeZone = trackTZ || plan?.session?.event?.trackLayouts?.[0]?.track?.timeZone || 'Europe/Berlin';
  useMovedSession(plan?.session, () => void readPlanAgain(runPlanID));
  const clock = useSessionClock(plan, runSheets);
  const runs = useMemo(
    () => (plan ? mergedRunsOf(plan, runSheets, mileages, clock, runBefore) : []),
    [plan, runSheets, mileages, clock, runBefore],
  );
  const open = useOpenValues('UpdateRunPlanMutation');
  const view = useMemo(
    () => ({ ...viewOf(data, runs, runSheets), trackTimeZone, waitingRuns: waitingRunsOf(runPlanID, open) }),
    [data, runs, runSheets, trackTimeZone, runPlanID, open],
  );

  // What is shown once stays, with what is being typed in it, while something is read anew.
  const [wasShown, setWasShown] = useState(false);
  const isReady = !isPending && !areTyresLoading;
  if (isReady && !wasShown) setWasShown(true);
  if (!isReady && !wasShown) return <RunPlannerPlaceholder />;
  if (isError && !data) return <DataState data={undefined} isError />;
  if (!plan) return <p className="p-4 text-center text-muted">No run plan found</p>;
  return <LiveProvider view={view}>{children}</LiveProvider>;
}
