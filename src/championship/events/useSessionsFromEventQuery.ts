import { useGetSessionListWithTimesQuery } from '../../api/generated/operations/GetSessionListWithTimes.ts';
import type { GetSessionListWithTimesQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

const itemsOf = ({ sessions }: GetSessionListWithTimesQuery) => (sessions?.items ?? []).filter(notNullish);
const none: ReturnType<typeof itemsOf> = [];

/** The sessions of an event by their start; an empty list while there is none. */
export function useSessionsFromEventQuery(eventID?: string | null) {
  const query = useGetSessionListWithTimesQuery({ eventID }, { enabled: !!eventID, select: itemsOf });
  return { ...query, data: query.data ?? none };
}
