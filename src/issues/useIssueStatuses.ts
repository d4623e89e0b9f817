/*
 * Turns the answer of the status query into an ordered list, a lookup by id, and the open and
 * closed statuses on their own. The ordering is a plain function, which the hook memoizes on the
 * answer, so the list and the map keep their identity until the data changes.
 */
import { useMemo } from 'react';
import { useGetIssueStatusesQuery } from '../api/generated/operations/GetIssueStatuses.ts';
import type { GetIssueStatusesQuery } from '../api/generated/types.ts';

export interface IssueStatusOption {
  _id: string;
  name: string;
  color?: string | null;
  systemKey?: string | null;
}

/** The issue statuses as they are offered: from the open one over those of the users to the closed one. */
export function orderStatuses(answer?: GetIssueStatusesQuery) {
  const items = (answer?.userEnums?.items ?? []).flatMap((item) => (item && '_id' in item ? item : []));
  const openStatus = items.find(({ systemKey }) => systemKey === 'OPEN');
  const closedStatus = items.find(({ systemKey }) => systemKey === 'CLOSED');
  // Leaves out every item with either key, so a second OPEN or CLOSED one would appear nowhere in
  // the list.
  const others = items.filter(({ systemKey }) => systemKey !== 'OPEN' && systemKey !== 'CLOSED');
  // A missing open or closed status leaves no gap, and a null name becomes an empty text.
  const statuses = [openStatus, ...others, closedStatus].flatMap((status): IssueStatusOption | [] =>
    status ? { ...status, name: status.name ?? '' } : [],
  );
  // openStatus and closedStatus are the items as they came, so their names may still be null,
  // unlike those in the list.
  return { statuses, statusByID: new Map(statuses.map((status) => [status._id, status])), openStatus, closedStatus };
}

export function useIssueStatuses() {
  const { data, isLoading } = useGetIssueStatusesQuery();
  const ordered = useMemo(() => orderStatuses(data), [data]);
  // Stays false while there is no answer, be it still loading or failed.
  return { ...ordered, isLoading, hasNone: !!data && !ordered.statuses.length };
}
