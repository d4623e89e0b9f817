import { useQueries } from '@tanstack/react-query';
import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetByIdDocument, useGetRunSheetByIdQuery } from '../../api/generated/operations/GetRunSheetById.ts';
import { useGetRunsForSessionByDriverQuery } from '../../api/generated/operations/GetRunsForSessionByDriver.ts';
import type { GetRunSheetByIdQuery, GetRunsForSessionByDriverQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';
import type { RunSheet } from '../data/run-sheet.ts';
import type { FuelRun } from './session-fuel.ts';

/** Milliseconds. Runs with a card on the page are kept current by it, so the others need no more than a look now and then. */
const FRESH = 30_000;

/** A part of the run before this one. Redraws only when that part changes; `select` has to stay the same function. */
export function usePreviousRun<Part>(select: (runSheet: RunSheet | null) => Part) {
  const id = useRunSheetContext(({ runSheet }) => runSheet?.prevRunSheetID) ?? '';
  return useGetRunSheetByIdQuery(
    { id },
    { enabled: !!id, staleTime: FRESH, select: ({ runSheet }) => select(runSheet) },
  );
}

const idsOf = ({ runSheets }: GetRunsForSessionByDriverQuery) =>
  (runSheets?.items ?? []).filter(notNullish).map(({ _id }) => _id);

const fuelOf = ({ runSheet }: GetRunSheetByIdQuery): FuelRun | null =>
  runSheet && {
    _id: runSheet._id,
    mFuelAdded: runSheet.mFuelAdded,
    mFuelDrainedCatchTank: runSheet.mFuelDrainedCatchTank,
    mFuelDrainedMainTank: runSheet.mFuelDrainedMainTank,
    fuelDrainedBeforeRun: runSheet.fuelDrainedBeforeRun,
  };

/** Nothing until all are here: a part of them would add up to a wrong sum. */
const allOf = (answers: { data?: FuelRun | null }[]) =>
  answers.every(({ data }) => data !== undefined) ? answers.map(({ data }) => data).filter(notNullish) : undefined;

/**
 * The fuel of the car's runs in this session, in the order in which they were driven: up to this one, or all. Each is
 * read where its own card reads it, so a value typed there counts here at once.
 */
export function useSessionFuel(isAll = false): FuelRun[] | undefined {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id) ?? '';
  const sessionID = useRunSheetContext(({ runSheet }) => runSheet?.sessionID) ?? '';
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID) ?? '';
  const { data: ids } = useGetRunsForSessionByDriverQuery(
    { sessionID, contestantID },
    { enabled: !!sessionID && !!contestantID, staleTime: FRESH, select: idsOf },
  );
  const wanted = (isAll ? ids : ids?.slice(0, ids.indexOf(id) + 1)) ?? [];
  const runs = useQueries({
    queries: wanted.map((id) => ({
      queryKey: ['GetRunSheetByID', { id }],
      queryFn: fetcher<GetRunSheetByIdQuery>(GetRunSheetByIdDocument, { id }),
      staleTime: FRESH,
      select: fuelOf,
    })),
    combine: allOf,
  });
  return ids && runs;
}
