import { useMemo } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreStatusesDocument, useGetTyreStatusesQuery } from '../../api/generated/operations/GetTyreStatuses.ts';
import type { GetTyreStatusesQuery } from '../../api/generated/types.ts';
import { retryLost } from '../../api/retryLost.ts';
import { notNullish } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';

export interface TyreStatusEntry {
  _id: string;
  name: string;
  /** empty for a grey one */
  color: string;
}

export type StatusByTyre = ReadonlyMap<string, TyreStatusEntry | null>;

/** A tyre has one status at most, so a new one takes the place of all. */
export const tyreStatusRecord = (statusId?: string | null) => ({ userEnumTyreStatusIDs: statusId ? [statusId] : [] });

type Listing = NonNullable<GetTyreStatusesQuery['tyreStatuses']>;

/** The same list until a status changes, though the tyres are read again and again. */
const entriesIn = onceFor(({ items }: Listing) =>
  (items ?? []).flatMap((item): TyreStatusEntry[] =>
    item && '_id' in item && item._id
      ? [{ _id: String(item._id), name: item.name ?? '', color: item.color ?? '' }]
      : [],
  ),
);

/** The statuses that can be chosen, and that of each tyre: the first of its ids that still names one. */
const statusesIn = onceFor(({ tyreStatuses, tyres }: GetTyreStatusesQuery) => {
  const statuses = tyreStatuses ? entriesIn(tyreStatuses) : [];
  const byId = new Map(statuses.map((status) => [status._id, status]));
  const statusByTyre: StatusByTyre = new Map(
    (tyres?.items ?? []).filter(notNullish).map((tyre) => {
      const known = tyre.userEnumTyreStatusIDs?.find((id) => byId.has(String(id)));
      return [String(tyre._id), byId.get(String(known)) ?? null];
    }),
  );
  return { statuses, statusByTyre };
});

/** The id of the status that a tyre has now. */
export async function readTyreStatus(tyreID: string) {
  const answer = await fetcher(GetTyreStatusesDocument, { tyreIDs: [tyreID], perPage: 1 })();
  return statusesIn(answer).statusByTyre.get(tyreID)?._id;
}

const none = { statuses: [] as TyreStatusEntry[], statusByTyre: new Map() as StatusByTyre };

/** Keep `tyreIds` the same list while nothing changed. */
export function useTyreStatuses(tyreIds: readonly string[], enabled = true) {
  const variables = useMemo(() => ({ tyreIDs: [...tyreIds], perPage: Math.max(tyreIds.length, 1) }), [tyreIds]);
  const { data, isError, isLoading } = useGetTyreStatusesQuery(variables, {
    enabled,
    retry: retryLost,
    // A tyre that joins makes it another question. The others keep their status until that is answered.
    placeholderData: (before) => before,
  });
  return useMemo(
    () => ({ ...(data ? statusesIn(data) : none), isError, isLoading: isLoading && enabled }),
    [data, isError, isLoading, enabled],
  );
}
