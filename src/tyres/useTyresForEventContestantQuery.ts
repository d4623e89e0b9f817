import { useGetContestantTyresAtEventQuery } from '../api/generated/operations/GetContestantTyresAtEvent.ts';
import { useGetTyreInfosByIdsQuery } from '../api/generated/operations/GetTyreInfosByIds.ts';
import type { GetTyreInfosByIdsQuery } from '../api/generated/types.ts';
import { notNullish } from '../domain/guards.ts';
import { onceFor } from '../domain/onceFor.ts';

const tyresIn = onceFor(({ tyres }: GetTyreInfosByIdsQuery) => (tyres?.items ?? []).filter(notNullish));

export type TyreAtEvent = ReturnType<typeof tyresIn>[number];
const none: TyreAtEvent[] = [];

interface Place {
  eventID?: string | null;
  contestantID?: string | null;
}

/** The tyres that a contestant has at an event. The list is the same object for everybody who asks for it. */
export function useTyresForEventContestantQuery({ eventID, contestantID }: Place) {
  const event = useGetContestantTyresAtEventQuery({ id: eventID ?? '' }, { enabled: !!eventID });
  const contestant = event.data?.event?.contestants?.find((one) => one?._id === contestantID);
  const ids = contestant?.tyreIDs ?? [];
  const query = useGetTyreInfosByIdsQuery({ ids }, { enabled: ids.length > 0 });
  return {
    data: query.data ? tyresIn(query.data) : none,
    isCombinedSuccess: event.isSuccess && (query.isSuccess || !ids.length),
    isInitialLoading: event.isLoading,
    isError: event.isError || query.isError,
    isLoading: event.isLoading || query.isLoading,
  };
}
