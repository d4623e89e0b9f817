/*
 * Reads the full record and the status of each tyre of a set and turns them into the values that a
 * form starts from. The ids go into one query per tyre and into the status query; once the records
 * are there and the statuses no longer load, both are joined by tyre id and filed under their
 * corners.
 */
import { useQueries } from '@tanstack/react-query';
import { useMemo } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreInfoDocument } from '../../api/generated/operations/GetTyreInfo.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { type TyreSetEditValues, tyreToSetEditValues } from '../fields/tyre-form-values.ts';
import type { TyreSetRecord } from '../fields/tyre-record.ts';
import { useTyreStatuses } from '../fields/tyre-status.ts';

/** What the form of a set holds: the values of each tyre that is there. */
export type SetValues = Partial<Record<Corner, TyreSetEditValues>>;

/** The whole records of a set's tyres, which a list shows only in part. */
export function useTyresOfSet(set: TyreSetRecord<{ _id: string }>) {
  const ids = corners.map((corner) => set[`tyre${corner}`]?._id);
  // A string compares by content, so the memos below survive a new `set` object with the same
  // tyres. An empty corner stays as an empty piece: "a,,c,d" gives three queries, yet "c" still
  // has place 2, its index in `corners`.
  const idList = ids.join();
  const tyreIDs = useMemo(() => idList.split(',').filter(Boolean), [idList]);
  const { tyres, isError, isLoading } = useQueries({
    queries: tyreIDs.map((id) => ({
      queryKey: ['GetTyreInfo', { id }],
      queryFn: fetcher(GetTyreInfoDocument, { id }),
    })),
    // A tyre whose repeated read fails but that still has data counts neither as failed nor as
    // loading.
    combine: (queries) => ({
      tyres: queries.map(({ data }) => data?.tyre),
      isError: queries.some(({ isError, data }) => isError && !data),
      isLoading: queries.some(({ isError, data }) => !data && !isError),
    }),
  });
  const status = useTyreStatuses(tyreIDs);
  const isReady = !isLoading && !isError && !status.isLoading;

  const loaded = useMemo((): SetValues | undefined => {
    if (!isReady) return undefined;
    const byID = new Map(tyres.map((tyre) => [tyre?._id, tyre]));
    return Object.fromEntries(
      idList.split(',').flatMap((id, place) => {
        const tyre = byID.get(id);
        // A corner without a tyre gets no key at all.
        return tyre ? [[corners[place], tyreToSetEditValues(tyre, status.statusByTyre.get(id)?._id)]] : [];
      }),
    );
  }, [isReady, tyres, idList, status.statusByTyre]);

  return { loaded, isError, statuses: status.isError ? undefined : status.statuses };
}
