/*
 * Gathers what formatting setup values needs from the server: formulas, built into functions by
 * calculation ID, and tracking data of the parts that the table shows. Both requests depend on the
 * settings, the second also on the runs, and each is left out when there is nothing to ask for.
 * The result is one memoised object that is renewed only when an answer or the loading state
 * changes.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { useGetAllCalculationsByIdsQuery } from '../../api/generated/operations/GetAllCalculationsByIds.ts';
import { GetPartTrackingForSetupOverviewTableDocument } from '../../api/generated/operations/GetPartTrackingForSetupOverviewTable.ts';
import { buildFormulaFunction } from '../../domain/formula/buildFormulaFunction.ts';
import { notNullish } from '../../domain/guards.ts';
import { carSetup } from '../../domain/setup-comparison.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import type { ReadFields } from './tracked-specifications.ts';
import { trackedPartIDs } from './trackedPartIDs.ts';

async function fetchPartTrackingForSetupOverview(partIDs: string[]) {
  if (partIDs.length === 0) return [];
  // The page is as large as the list of IDs, so one request has room for all parts.
  const variables = { partIDs, perPage: partIDs.length };
  const { parts } = await fetcher(GetPartTrackingForSetupOverviewTableDocument, variables)();
  return parts?.items ?? [];
}

/**
 * One shared array, because a new `[]` on each render would renew the memoised result each time.
 */
const none: never[] = [];

/** What the values of setups need beside the runs: calculations, and the life of parts. Nothing while it is loading. */
export function useSetupReaders(config: ReadFields, runs: readonly LoadedRunSheet[]) {
  const calculationIDs = useMemo(() => [...new Set(carSetup.extractUsedCalculationIds(config))], [config]);
  const formulas = useGetAllCalculationsByIdsQuery({ calculationIDs }, { enabled: calculationIDs.length > 0 });
  const partIDs = trackedPartIDs(config, runs);
  // A run that starts makes the last one count.
  const lastStart = Math.max(0, ...runs.map(({ runSheet }) => Date.parse(runSheet.startTime ?? '') || 0));
  // A later start changes the key and so has the tracking read again, even if the parts are the
  // same. Start times that are missing or unreadable count as 0.
  const tracking = useQuery({
    queryKey: ['GetPartTrackingForSetupOverviewTable', { id: partIDs }, lastStart],
    queryFn: () => fetchPartTrackingForSetupOverview(partIDs),
    enabled: partIDs.length > 0,
    // A further run leaves the values of the others in sight.
    placeholderData: keepPreviousData,
  });
  // A disabled query isn't loading, so settings without calculations and tracked parts get their
  // readers at once.
  const isLoading = formulas.isLoading || tracking.isLoading;
  const items = formulas.data?.calculations?.items;
  const parts = tracking.data ?? none;
  return useMemo(() => {
    const calculations = new Map(
      (items ?? []).filter(notNullish).map(({ _id, functionString }) => [_id, buildFormulaFunction(functionString)]),
    );
    return isLoading ? undefined : { calculations, parts };
  }, [isLoading, items, parts]);
}
