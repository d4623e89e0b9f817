import { useGetContestantTyresAtEventQuery } from '../api/generated/operations/GetContestantTyresAtEvent.ts';
import { GetTyreInfosByIdsDocument } from '../api/generated/operations/GetTyreInfosByIds.ts';
import type { GetTyreInfosByIdsQuery } from '../api/generated/types.ts';
import { useApiQuery } from '../api/hooks.ts';
import { inPortions } from '../api/inPortions.ts';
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
  const read = inPortions(GetTyreInfosByIdsDocument, { ids }, 200);
  const place = `${eventID} ${contestantID}`;
  const query = useApiQuery<GetTyreInfosByIdsQuery, GetTyreInfosByIdsQuery>(['GetTyreInfosByIds', { ids }], read, {
    enabled: ids.length > 0,
    meta: { place },
    // A tyre that joins or leaves makes it another question. Until that is answered, the others stay there to choose.
    placeholderData: (last, query) => (query?.meta?.place === place ? last : undefined),
  });
  return {
    data: query.data && ids.length ? tyresIn(query.data) : none,
    // What was read stays good when a later try has failed, as without a connection.
    isCombinedSuccess: !!event.data && (!!query.data || !ids.length),
    isInitialLoading: event.isLoading,
    isError: event.isError || query.isError,
    isLoading: event.isLoading || query.isLoading,
  };
}
