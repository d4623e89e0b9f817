/*
 * Reads a contestant's run plans and tyre sets with one query and follows them by subscriptions.
 * An update to a known plan is passed on to the cached answers, whereas an added or removed plan,
 * or a change in the contestant's tyre sets, has the queries read again. A new answer may hold
 * other plan ids, and these in turn restart the subscriptions to the single plans.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { isEqual } from 'es-toolkit';
import { useEffect, useMemo } from 'react';
import { showPushed } from '../../api/edits/showPushed.ts';
import { EventTyreSetsUpdatedDocument } from '../../api/generated/operations/EventTyreSetsUpdated.ts';
import { useGetRunPlansForEventTyreMileageContextQuery } from '../../api/generated/operations/GetRunPlansForEventTyreMileageContext.ts';
import { RunPlanAddedDocument } from '../../api/generated/operations/RunPlanAdded.ts';
import { RunPlanRemovedDocument } from '../../api/generated/operations/RunPlanRemoved.ts';
import { RunPlanUpdatedDocument } from '../../api/generated/operations/RunPlanUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { subscriptionClient, useSubscription } from '../../api/subscriptions.ts';
import { notNullish } from '../../domain/guards.ts';
import { logger } from '../../frame/base/log.ts';

const QUERY = 'GetRunPlansForEventTyreMileageContext';
/** The tabs of the planner */
const TABS = 'GetRunPlansForSessionAndDriver';
/**
 * Query keys match by their beginning, so the bare name covers the query with whatever variables
 * it was read.
 */
const readAgain = () => {
  for (const name of [QUERY, TABS]) void queryClient.invalidateQueries({ queryKey: [name] });
};

/** Follows each of the plans. Gives back what ends it. */
function subscribeRunPlanUpdates(ids: readonly string[]) {
  // The subscription takes a single plan id, hence one for each plan.
  const subscriptions = ids.map((runPlanID) =>
    subscriptionClient.subscription(RunPlanUpdatedDocument, { runPlanID }).subscribe(({ data, error }) => {
      const plan = data?.runPlanUpdated;
      if (!plan) return logger.log('Run Planner: Subscription RunPlanUpdated received no data.', error);
      logger.log('Run Planner: Subscription RunPlanUpdated received data.');
      showPushed(plan, [QUERY, TABS]);
    }),
  );
  return () => {
    for (const { unsubscribe } of subscriptions) unsubscribe();
  };
}

/** A contestant's run plans and tyre sets at an event, kept as they are on the server. */
export function useFollowedRunPlans(
  contestantID: string,
  eventID: string,
  sessionIDs: readonly string[],
  enabled: boolean,
) {
  // When the sessions change, the former answer stays until the new one is there, and `isPending`
  // stays false meanwhile. It is true as long as there is no answer at all, also while the query
  // is not enabled.
  const { data, isPending } = useGetRunPlansForEventTyreMileageContextQuery(
    { contestantID, eventID, sessionIDs: [...sessionIDs] },
    { enabled, placeholderData: keepPreviousData },
  );
  // These two take no variables, and `readAgain` does not look at what was pushed: the query
  // itself sorts out which plans belong here.
  useSubscription({ query: RunPlanAddedDocument }, readAgain);
  useSubscription({ query: RunPlanRemovedDocument }, readAgain);

  const items = data?.runPlans?.items;
  const runPlans = useMemo(() => (items ?? []).filter(notNullish), [items]);
  // A string compares by content, so an answer with the same plans in the same order keeps the
  // running subscriptions although the array is new. The ids must not contain commas, as the
  // effect splits them there again. With no plans the string is empty and nothing is subscribed
  // to.
  const ids = runPlans.map(({ _id }) => _id).join();
  useEffect(() => (ids ? subscribeRunPlanUpdates(ids.split(',')) : undefined), [ids]);

  const entry = data?.event?.contestants?.find((one) => one?._id === contestantID);
  // The event tells of everything that changes in it.
  useSubscription({ query: EventTyreSetsUpdatedDocument, variables: { eventID } }, (_, { eventUpdated }) => {
    // Compares the pushed ids with those last read, so other changes in the event cause no
    // reading. A missing list counts as empty; the same ids in another order count as a change.
    const now = eventUpdated?.contestants?.find((one) => one?._id === contestantID);
    if (eventUpdated && !isEqual(now?.tyreSetIDs ?? [], entry?.tyreSetIDs ?? [])) readAgain();
    return undefined;
  });
  const tyreSets = useMemo(() => (entry?.tyreSets ?? []).filter(notNullish), [entry?.tyreSets]);
  return { runPlans, tyreSets, isPending };
}
