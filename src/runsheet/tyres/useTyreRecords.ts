import { useMemo } from 'react';
import { useGetTyreInfosByIdsQuery } from '../../api/generated/operations/GetTyreInfosByIds.ts';
import { notNullish } from '../../domain/guards.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { type TyreAtEvent, useTyresForEventContestantQuery } from '../../tyres/useTyresForEventContestantQuery.ts';
import { useMountedTyres } from './useMountedTyres.ts';

const none: TyreAtEvent[] = [];

/**
 * The tyres that the contestant has at the event, and those on the car that are not among them: the tyres of a set may be
 * there with the set alone.
 */
export function useTyreRecords() {
  const eventID = useRunSheetContext(({ runSheet }) => runSheet?.session?.eventID);
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID);
  const { data: offered, isLoading, isError } = useTyresForEventContestantQuery({ eventID, contestantID });
  const mounted = useMountedTyres();
  const ids = useMemo(
    () => (isLoading ? [] : mounted.filter((id) => id && !offered.some(({ _id }) => _id === id))),
    [mounted, offered, isLoading],
  );
  const { data } = useGetTyreInfosByIdsQuery({ ids }, { enabled: ids.length > 0 });
  const others = useMemo(() => data?.tyres?.items?.filter(notNullish) ?? none, [data]);
  return { mounted, offered, others, isLoading, isError };
}
