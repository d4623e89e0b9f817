import { fetcher } from '../../api/fetcher.ts';
import { GetBasicTyreSetListDocument } from '../../api/generated/operations/GetBasicTyreSetList.ts';
import type { GetBasicTyreSetListQuery, GetBasicTyreSetListQueryVariables } from '../../api/generated/types.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { retryLost } from '../../api/retryLost.ts';
import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { setsOfTyres } from '../fields/setsOfTyres.ts';

/** So many sets are looked at: each tyre is in one, and a few are in more. */
const SETS = 2000;

export interface SharedTyre {
  _id: string;
  name: string;
  sets: readonly { _id: string; name?: string | null }[];
}

function sharedTyres(answer: GetBasicTyreSetListQuery, tyreIDs: readonly string[]): SharedTyre[] {
  const sets = (answer.tyreSets?.items ?? []).filter(notNullish);
  const holders = setsOfTyres(sets);
  const names = new Map(
    sets.flatMap((set) => corners.map((corner) => [set[`tyre${corner}`]?._id, set[`tyre${corner}`]])),
  );
  return tyreIDs.flatMap((_id) => {
    const ofTyre = holders.get(_id) ?? [];
    return ofTyre.length > 1 ? [{ _id, name: names.get(_id)?.name || _id, sets: ofTyre }] : [];
  });
}

/**
 * Those of the tyres that are in more than one set, wherever that is: what happens to them happens to all of these.
 * Nothing until they are known.
 */
export function useSharedTyres(tyreIDs: readonly string[]) {
  const variables: GetBasicTyreSetListQueryVariables = {
    filter: { OR: corners.map((corner) => ({ _operators: { [`tyreID${corner}`]: { in: [...tyreIDs] } } })) },
    perPage: SETS,
  };
  // Read for one question alone: what was known before may be old.
  const { data, isError } = useApiQuery<GetBasicTyreSetListQuery, SharedTyre[]>(
    ['TyresInQuestion', variables],
    fetcher(GetBasicTyreSetListDocument, variables),
    {
      enabled: tyreIDs.length > 0,
      staleTime: Number.POSITIVE_INFINITY,
      gcTime: 0,
      retry: retryLost,
      select: (answer) => sharedTyres(answer, tyreIDs),
    },
  );
  return { shared: tyreIDs.length ? data : [], isError };
}
