/*
 * Gathers sessions, run plans, run sheets and tyre mileages of one contestant in an event and
 * hands them up as a single view. Sessions come first: their ids feed the plans and the sheets,
 * and the tyre sets that come with the plans feed the query for mileages. The choice of a run plan
 * per session is kept in local storage and goes into the planned mileages.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useMemo } from 'react';
import { useGetTyreMileagesAtSessionStartForEventTyreMileageContextQuery } from '../../api/generated/operations/GetTyreMileagesAtSessionStartForEventTyreMileageContext.ts';
import { useSessionsFromEventQuery } from '../../championship/events/useSessionsFromEventQuery.ts';
import { notNullish } from '../../domain/guards.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import type { EventTyreMileage } from './event-tyre-mileage.ts';
import { withPlannedMileages } from './planned-mileages.ts';
import { useFollowedRunPlans } from './useFollowedRunPlans.ts';
import { useFollowedRunSheets } from './useFollowedRunSheets.ts';

interface EventTyreMileageReaderProps {
  contestantID: string;
  eventID: string;
  setView: (view: EventTyreMileage) => void;
}

const noChoice: EventTyreMileage['selectedSessionRunPlanID'] = {};

/** Draws nothing: reads and follows what the provider around the panels gives them. */
export function EventTyreMileageReader({ contestantID, eventID, setView }: EventTyreMileageReaderProps) {
  const sessions = useSessionsFromEventQuery(eventID);
  const ids = useMemo(() => sessions.data.map(({ _id }) => _id), [sessions.data]);
  const { runPlans, tyreSets, ...plans } = useFollowedRunPlans(contestantID, eventID, ids, sessions.isSuccess);
  const { runSheets, ...runs } = useFollowedRunSheets(contestantID, ids, sessions.isSuccess);
  const tyreSetIDs = useMemo(() => tyreSets.map(({ _id }) => _id), [tyreSets]);
  // Waits for the plans, since the tyre sets are not known before. While other sets load, the last
  // result stays in place.
  const mileages = useGetTyreMileagesAtSessionStartForEventTyreMileageContextQuery(
    { tyreSetIDs },
    { enabled: !plans.isPending, placeholderData: keepPreviousData },
  );

  const [chosen, setChosen] = useLocalStorage(`RunPlanEventTyreMileage-${eventID}-${contestantID}`, noChoice);
  // Builds on the stored value at the time of the call, so choices for other sessions are kept.
  const choose = useCallback(
    (sessionID: string, runPlanID: string | null) => setChosen((before) => ({ ...before, [sessionID]: runPlanID })),
    [setChosen],
  );

  const measured = mileages.data?.tyreMileageAtSessionStart?.tyreSetMileages;
  const actualMileageData = useMemo(() => {
    const names = new Map(tyreSets.map(({ _id, name }) => [_id, name]));
    const named = (measured ?? []).filter(notNullish).map(({ tyreSetID, sessions }) => ({
      tyreSetID,
      sessions,
      name: names.get(tyreSetID ?? '') ?? '',
    }));
    // Null means that nothing was measured yet, unlike an empty list.
    return measured ? withPlannedMileages(named, { runPlans, chosen }) : null;
  }, [measured, tyreSets, runPlans, chosen]);

  // A query that is not enabled and has no data counts as pending too, so this stays true while
  // the mileages wait for the plans.
  const isLoading = sessions.isPending || plans.isPending || runs.isPending || mileages.isPending;
  const view = useMemo(
    () => ({
      availableSessions: sessions.data,
      availableRunPlans: runPlans,
      availableTyreSets: tyreSets,
      isLoading,
      runSheets,
      selectedSessionRunPlanID: chosen,
      setSelectedSessionRunPlanID: choose,
      actualMileageData,
    }),
    [sessions.data, runPlans, tyreSets, isLoading, runSheets, chosen, choose, actualMileageData],
  );
  // Runs before the browser paints. The view has to be memoized: a new object on each render would
  // call setView each time and could render without end.
  useLayoutEffect(() => setView(view), [setView, view]);
  return null;
}
